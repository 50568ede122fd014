#pragma once
#define GL_GLEXT_PROTOTYPES  // only to know the types: the functions come from the driver at run time
#include <SDL_opengl.h>

#include <array>
#include <initializer_list>
#include <memory>

#include "engine/assets/Texture.h"
#include "engine/view/Colour.h"
#include "engine/view/Matrix.h"
#include "TovakCoreLib/base/ForEach.h"

namespace engine {

// The functions of OpenGL 3.3 that are used here.
#define GL_FUNCTIONS                                                                                                  \
  ActiveTexture, AttachShader, BindAttribLocation, BindBuffer, BindBufferBase, BindFramebuffer, BindRenderbuffer,     \
      BindTexture, BindVertexArray, BlendFuncSeparate, BlitFramebuffer, BufferData, BufferSubData,                    \
      CheckFramebufferStatus, Clear, ClearColor, CompileShader, CreateProgram, CreateShader, CullFace, DeleteBuffers, \
      DeleteFramebuffers, DeleteProgram, DeleteRenderbuffers, DeleteShader, DeleteTextures, DeleteVertexArrays,       \
      DepthFunc, DepthMask, Disable, DrawElements, DrawElementsInstanced, Enable, EnableVertexAttribArray, Finish,    \
      FramebufferRenderbuffer, FramebufferTexture2D, FrontFace, GenBuffers, GenFramebuffers, GenRenderbuffers,        \
      GenTextures, GenVertexArrays, GenerateMipmap, GetIntegerv, GetProgramInfoLog, GetProgramiv, GetShaderInfoLog,   \
      GetShaderiv, GetString, GetUniformBlockIndex, GetUniformLocation, LinkProgram, PixelStorei, PolygonOffset,      \
      ReadPixels, RenderbufferStorageMultisample, Scissor, ShaderSource, TexImage2D, TexParameteri, TexSubImage2D,    \
      Uniform1f, Uniform1i, Uniform2i, Uniform3f, Uniform4f, Uniform4fv, UniformBlockBinding, UniformMatrix4fv,       \
      UseProgram, VertexAttribPointer, Viewport

struct GlFunctions {
#define GL_MEMBER(name) decltype(&::gl##name) name = nullptr;
  FOR_EACH(GL_MEMBER, GL_FUNCTIONS)
#undef GL_MEMBER
};
inline GlFunctions gl;

// After a context has been made. What belonged to an earlier one is forgotten.
void openGl();

// Anything that lives on the graphics card. Its owner may go on any thread; the card gives back the place before the
// next frame.
class OnCard {
 public:
  enum Kind { Buffer, Array, Picture, Frame, Depth };
  OnCard(Kind kind);
  ~OnCard();
  OnCard(const OnCard&) = delete;
  OnCard& operator=(const OnCard&) = delete;
  GLuint id() const { return id_; }
  bool isLost() const;  // its context has gone

 private:
  Kind kind_;
  GLuint id_ = 0;
  int context_;
};
void freeUnusedOnCard();

class Shader {
 public:
  // Attributes get their places in the order of their names.
  Shader(const char* vertex, const char* fragment, std::initializer_list<const char*> attributes);
  ~Shader();
  Shader(const Shader&) = delete;
  Shader& operator=(const Shader&) = delete;
  void use() const { gl.UseProgram(id_); }
  void bindBlock(const char* name, GLuint place) const {
    gl.UniformBlockBinding(id_, gl.GetUniformBlockIndex(id_, name), place);
  }
  GLint operator[](const char* uniform) const { return gl.GetUniformLocation(id_, uniform); }

 private:
  GLuint id_;
};

// A colour as vertices hold it: what shines brighter than white is white there.
std::array<uint8_t, 4> packed(const Colour& colour);

// Attribute of each vertex at one place, as a shader reads it. A share of 255 reads as 0 to 1.
template <class Vertex>
void attribute(GLuint place, int count, GLenum type, bool share, size_t offset) {
  gl.EnableVertexAttribArray(place);
  gl.VertexAttribPointer(place, count, type, share, sizeof(Vertex), reinterpret_cast<void*>(offset));
}

// The copy of a texture on the card, made or renewed when it is needed.
GLuint onCard(const Texture& texture);

// Pixels that are drawn into: those of the screen, or of a camera's target.
class Surface {
 public:
  Surface(int width, int height, int samples = 0);
  int width() const { return width_; }
  int height() const { return height_; }
  GLuint picture() const { return picture_.id(); }
  bool isLost() const { return picture_.isLost(); }
  int samples() const { return samples_; }
  void use() const;
  void finish() const;  // after all has been drawn, before it is looked at
  void copyTo(GLuint frame) const;
  Bytes read() const;  // in the card's order of rows, from below

 private:
  int width_, height_, samples_;
  OnCard frame_{OnCard::Frame}, picture_{OnCard::Picture}, depth_{OnCard::Depth};
  OnCard manyFrame_{OnCard::Frame}, manyColours_{OnCard::Depth};  // with several samples for each pixel
};

// Where cameras draw when they draw into a texture. Its rows are those of other textures, from the top.
Surface& surfaceOf(const Texture& target);

}  // namespace engine
