/*
 * Connects the engine to the graphics driver: it loads the functions, compiles shaders, and
 * manages graphics objects and the surfaces to draw into. openGl() must run first for each new
 * context, since everything else calls the loaded functions and each object remembers the number
 * of its context. Destroyed objects only enter a locked list, which freeUnusedGpuObjects() empties
 * on the thread that owns the context. A surface is drawn into after use(), and finish() makes its
 * picture ready for reading or copying.
 */
#include "engine/view/gl/Gl.h"

#include <SDL.h>

#include <mutex>
#include <vector>

#include "TovakCoreLib/base/Format.h"

namespace engine {

namespace {

int context = 0;    // number of contexts created so far
bool isEs = false;  // OpenGL ES instead of desktop OpenGL

struct Unused {
  GpuObject::Kind kind;
  GLuint id;
};
std::mutex& unusedLock() {
  static auto& lock = *new std::mutex;  // never destroyed, since textures may be released during static destruction
  return lock;
}
std::vector<Unused>& unused() {
  static auto& list = *new std::vector<Unused>;
  return list;
}

// The version line differs between the two kinds of OpenGL and has to come first, so it is passed
// as a separate part before the source. This needs isEs, which openGl() sets.
GLuint compile(GLenum kind, const char* source) {
  GLuint shader = gl.CreateShader(kind);
  const char* parts[] = {isEs ? "#version 300 es\nprecision highp float;\n" : "#version 330 core\n", source};
  gl.ShaderSource(shader, 2, parts, nullptr);
  gl.CompileShader(shader);
  GLint done = 0;
  gl.GetShaderiv(shader, GL_COMPILE_STATUS, &done);
  if (done) return shader;
  char text[2000] = "";
  gl.GetShaderInfoLog(shader, sizeof text, nullptr, text);
  throw Error(format("A shader can't be compiled: {0}", text));
}

}  // namespace

void openGl() {
#define LOAD_FUNCTION(name)                                                         \
  gl.name = reinterpret_cast<decltype(gl.name)>(SDL_GL_GetProcAddress("gl" #name)); \
  if (!gl.name) throw Error("The graphics driver has no gl" #name);
  FOR_EACH(LOAD_FUNCTION, GL_FUNCTIONS)
#undef LOAD_FUNCTION
  isEs = glVersion().starts_with("OpenGL ES");
  // Stays null on desktop OpenGL, which is why finish() checks it before the call.
  auto invalidate = isEs ? SDL_GL_GetProcAddress("glInvalidateFramebuffer") : nullptr;
  gl.InvalidateFramebuffer = reinterpret_cast<decltype(gl.InvalidateFramebuffer)>(invalidate);
  // The waiting ids belong to the earlier context and are dropped, not deleted: the new context
  // may give out the same numbers again, and deleting them would hit its objects.
  std::lock_guard lock(unusedLock());
  unused().clear();
  ++context;
}

std::string glVersion() {
  std::string version = reinterpret_cast<const char*>(gl.GetString(GL_VERSION));
  return version.starts_with("OpenGL") ? version : "OpenGL " + version;  // only OpenGL ES starts with its name
}

GpuObject::GpuObject(Kind kind) : kind_(kind), context_(context) {
  if (kind == Buffer) gl.GenBuffers(1, &id_);
  if (kind == Array) gl.GenVertexArrays(1, &id_);
  if (kind == Picture) gl.GenTextures(1, &id_);
  if (kind == Frame) gl.GenFramebuffers(1, &id_);
  if (kind == Depth) gl.GenRenderbuffers(1, &id_);
  if (kind == Program) id_ = gl.CreateProgram();
}

// Calls no OpenGL function, because the context may not be current on this thread. The lock also
// keeps openGl() from changing the context between the check and the entry in the list.
GpuObject::~GpuObject() {
  std::lock_guard lock(unusedLock());
  if (!isLost()) unused().push_back({kind_, id_});
}

bool GpuObject::isLost() const { return context_ != context; }

// Must run on the thread where the context is current.
void freeUnusedGpuObjects() {
  std::lock_guard lock(unusedLock());
  for (auto& [kind, id] : unused()) {
    if (kind == GpuObject::Buffer) gl.DeleteBuffers(1, &id);
    if (kind == GpuObject::Array) gl.DeleteVertexArrays(1, &id);
    if (kind == GpuObject::Picture) gl.DeleteTextures(1, &id);
    if (kind == GpuObject::Frame) gl.DeleteFramebuffers(1, &id);
    if (kind == GpuObject::Depth) gl.DeleteRenderbuffers(1, &id);
    if (kind == GpuObject::Program) gl.DeleteProgram(id);
  }
  unused().clear();
}

Shader::Shader(const char* vertex, const char* fragment, std::initializer_list<const char*> attributes) {
  auto id = program_.id();
  GLuint parts[] = {compile(GL_VERTEX_SHADER, vertex), compile(GL_FRAGMENT_SHADER, fragment)};
  for (GLuint part : parts) gl.AttachShader(id, part);
  GLuint place = 0;
  // Locations only take effect when the program is linked afterwards.
  for (auto* name : attributes) gl.BindAttribLocation(id, place++, name);
  gl.LinkProgram(id);
  // The program keeps its attached shaders, so this only marks them to go when the program does.
  for (GLuint part : parts) gl.DeleteShader(part);
  GLint done = 0;
  gl.GetProgramiv(id, GL_LINK_STATUS, &done);
  if (done) return;
  char text[2000] = "";
  gl.GetProgramInfoLog(id, sizeof text, nullptr, text);
  throw Error(format("A shader can't be linked: {0}", text));
}

std::array<uint8_t, 4> packed(const Colour& colour) {
  // Clamps first, since converting a float outside the byte's range is undefined. Adding 0.5
  // rounds: 0.5 becomes 128, and 1 becomes 255.
  auto byte = [](float x) { return uint8_t(std::clamp(x, 0.f, 1.f) * 255 + 0.5f); };
  return {byte(colour.r), byte(colour.g), byte(colour.b), byte(colour.a)};
}

Surface::Surface(int width, int height, int samples) : width_(width), height_(height), samples_(samples) {
  GLint before = 0;  // restored below, since the caller may be about to draw into another surface
  gl.GetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
  gl.BindTexture(GL_TEXTURE_2D, picture_.id());
  gl.TexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  // The default filter expects mipmaps, and without them the texture would be incomplete.
  gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  for (auto side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) gl.TexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
  auto room = [&](const GpuObject& buffer, GLenum kind) {
    gl.BindRenderbuffer(GL_RENDERBUFFER, buffer.id());
    gl.RenderbufferStorageMultisample(GL_RENDERBUFFER, samples, kind, width, height);
  };
  room(depth_, GL_DEPTH_COMPONENT24);
  // With several samples, drawing goes to a second frame with its own colours and the depth
  // buffer. The frame with the picture then has no depth and only receives the resolved colours.
  if (samples > 0) {
    room(manyColours_, GL_RGBA8);
    gl.BindFramebuffer(GL_FRAMEBUFFER, manyFrame_.id());
    gl.FramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, manyColours_.id());
    gl.FramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth_.id());
  }
  gl.BindFramebuffer(GL_FRAMEBUFFER, frame_.id());
  gl.FramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture_.id(), 0);
  if (samples == 0) gl.FramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth_.id());
  // Binds the frame that will be drawn into, so the check and the clearing below apply to that
  // one.
  use();
  if (gl.CheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
    throw Error(format("The graphics driver refuses a surface of {0} x {1} pixels", width, height));
  gl.Disable(GL_SCISSOR_TEST);
  gl.ClearColor(0, 0, 0, 0);
  gl.Clear(GL_COLOR_BUFFER_BIT);
  gl.BindFramebuffer(GL_FRAMEBUFFER, GLuint(before));
}

void Surface::use() const { gl.BindFramebuffer(GL_FRAMEBUFFER, (samples_ > 0 ? manyFrame_ : frame_).id()); }

void Surface::resolve() const {
  if (samples_ == 0) return;
  use();
  // use() has bound the frame with many samples for both reading and drawing; this redirects only
  // the drawing. It stays so afterwards, so further drawing into the surface needs use() again.
  gl.BindFramebuffer(GL_DRAW_FRAMEBUFFER, frame_.id());
  // The scissor rectangle would also cut off the copy.
  gl.Disable(GL_SCISSOR_TEST);
  gl.BlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void Surface::finish() const {
  // Needed even though resolve() does it too, because that returns early without samples, and the
  // call below acts on the frame bound for reading.
  use();
  resolve();
  // Tells the graphics card of a phone not to store what isn't needed any more.
  constexpr GLenum unneeded[] = {GL_DEPTH_ATTACHMENT, GL_COLOR_ATTACHMENT0};
  // After resolving, the colours of the many samples can go as well. Without samples only the
  // depth can, since the colours are the picture itself.
  if (gl.InvalidateFramebuffer) gl.InvalidateFramebuffer(GL_READ_FRAMEBUFFER, samples_ > 0 ? 2 : 1, unneeded);
}

// Copies the picture at its own size, so a surface with several samples must be resolved before.
// The given frame stays bound for drawing.
void Surface::copyTo(GLuint frame) const {
  gl.BindFramebuffer(GL_READ_FRAMEBUFFER, frame_.id());
  gl.BindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
  gl.Disable(GL_SCISSOR_TEST);
  gl.BlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// Takes the resolved picture, as pixels can't be read directly from a frame with several samples.
// Waits until the card has finished drawing it.
Bytes Surface::read() const {
  Bytes pixels;
  pixels.resize(width_ * height_ * 4);
  gl.BindFramebuffer(GL_READ_FRAMEBUFFER, frame_.id());
  gl.PixelStorei(GL_PACK_ALIGNMENT, 1);
  gl.ReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  return pixels;
}

}  // namespace engine
