#pragma once
#define GL_GLEXT_PROTOTYPES  // only for the types: the functions are loaded from the driver at run time
#include <SDL_opengl.h>

#include <array>
#include <initializer_list>
#include <memory>
#include <string>

#include "engine/assets/Texture.h"
#include "engine/view/Colour.h"
#include "engine/view/Matrix.h"
#include "TovakCoreLib/base/ForEach.h"

namespace engine {

// The functions that are used here, all of which OpenGL 3.3 and OpenGL ES 3.0 have.
#define GL_FUNCTIONS                                                                                                  \
  ActiveTexture, AttachShader, BindAttribLocation, BindBuffer, BindBufferBase, BindFramebuffer, BindRenderbuffer,     \
      BindTexture, BindVertexArray, BlendFuncSeparate, BlitFramebuffer, BufferData, BufferSubData,                    \
      CheckFramebufferStatus, Clear, ClearColor, CompileShader, CreateProgram, CreateShader, CullFace, DeleteBuffers, \
      DeleteFramebuffers, DeleteProgram, DeleteRenderbuffers, DeleteShader, DeleteTextures, DeleteVertexArrays,       \
      DepthFunc, DepthMask, Disable, DrawArrays, DrawBuffers, DrawElements, DrawElementsInstanced, Enable,            \
      EnableVertexAttribArray, Finish, FramebufferRenderbuffer, FramebufferTexture2D, FrontFace, GenBuffers,          \
      GenFramebuffers, GenRenderbuffers, GenTextures, GenVertexArrays, GenerateMipmap, GetIntegerv,                   \
      GetProgramInfoLog, GetProgramiv, GetShaderInfoLog, GetShaderiv, GetString, GetUniformBlockIndex,                \
      GetUniformLocation, LinkProgram, PixelStorei, PolygonOffset, ReadBuffer, ReadPixels,                            \
      RenderbufferStorageMultisample, Scissor, ShaderSource, TexImage2D, TexParameteri, TexSubImage2D, Uniform1f,     \
      Uniform1i, Uniform2f, Uniform2i, Uniform3f, Uniform4f, Uniform4fv, UniformBlockBinding, UniformMatrix4fv,       \
      UseProgram, VertexAttribPointer, Viewport

struct GlFunctions {
#define GL_MEMBER(name) decltype(&::gl##name) name = nullptr;
  FOR_EACH(GL_MEMBER, GL_FUNCTIONS)
#undef GL_MEMBER
  decltype(&::glInvalidateFramebuffer) InvalidateFramebuffer = nullptr;  // null in OpenGL 3.3, which lacks it
};
inline GlFunctions gl;

// Loads the functions of a newly created context. Objects of an earlier context are lost.
void openGl();
std::string glVersion();  // such as "OpenGL ES 3.2 Mesa 22.3.6"

// Object on the graphics card. It may be destroyed on any thread; the card releases it before the next frame.
class GpuObject {
 public:
  enum Kind { Buffer, Array, Picture, Frame, Depth, Program };
  GpuObject(Kind kind);
  ~GpuObject();
  GpuObject(const GpuObject&) = delete;
  GpuObject& operator=(const GpuObject&) = delete;
  GLuint id() const { return id_; }
  bool isLost() const;  // its context no longer exists

 private:
  Kind kind_;
  GLuint id_ = 0;
  int context_;
};
void freeUnusedGpuObjects();

class Shader {
 public:
  // The sources must be valid in both OpenGL 3.3 and OpenGL ES 3.0. The location of an attribute is its index in
  // `attributes`.
  Shader(const char* vertex, const char* fragment, std::initializer_list<const char*> attributes);
  void use() const { gl.UseProgram(program_.id()); }
  void bindBlock(const char* name, GLuint place) const {
    gl.UniformBlockBinding(program_.id(), gl.GetUniformBlockIndex(program_.id(), name), place);
  }
  GLint operator[](const char* uniform) const { return gl.GetUniformLocation(program_.id(), uniform); }

 private:
  GpuObject program_{GpuObject::Program};
};

// Converts a colour to bytes for a vertex. Channels above 1 are clamped.
std::array<uint8_t, 4> packed(const Colour& colour);

// Defines an attribute of each vertex for the shader. If `share` is true, bytes are read as 0 to 1.
template <class Vertex>
void attribute(GLuint place, int count, GLenum type, bool share, size_t offset) {
  gl.EnableVertexAttribArray(place);
  gl.VertexAttribPointer(place, count, type, share, sizeof(Vertex), reinterpret_cast<void*>(offset));
}

// Returns the texture's copy on the graphics card, which is created or renewed if needed.
GLuint gpuCopyOf(const Texture& texture);

// Framebuffer to draw into: that of the screen, or of a camera's target.
class Surface {
 public:
  Surface(int width, int height, int samples = 0);
  int width() const { return width_; }
  int height() const { return height_; }
  GLuint picture() const { return picture_.id(); }
  bool isLost() const { return picture_.isLost(); }
  int samples() const { return samples_; }
  void use() const;
  void resolve() const;  // updates the picture while drawing continues
  void finish() const;   // call this after drawing, before the pixels are used
  void copyTo(GLuint frame) const;
  Bytes read() const;  // rows from bottom to top, as on the graphics card

 private:
  int width_, height_, samples_;
  GpuObject frame_{GpuObject::Frame}, picture_{GpuObject::Picture}, depth_{GpuObject::Depth};
  GpuObject manyFrame_{GpuObject::Frame}, manyColours_{GpuObject::Depth};  // with several samples per pixel
};

// Returns the surface of a texture that cameras draw into. Its rows go from top to bottom, as in other textures.
Surface& surfaceOf(const Texture& target);

}  // namespace engine
