/*
 * Keeps the GPU side of a texture in its gpuCopy, and creates it on first use or after it was
 * lost. Targets hold a Surface there and other textures a GpuTexture. The pointer casts check
 * nothing, so isTarget() must decide which one applies.
 */
#include "engine/view/gl/Gl.h"

namespace engine {

namespace {

struct GpuTexture {
  GpuObject picture{GpuObject::Picture};
};

}  // namespace

Surface& surfaceOf(const Texture& target) {
  auto surface = std::static_pointer_cast<Surface>(target.gpuCopy);
  // A lost surface is replaced by a new one of the same size; what was drawn on it is gone.
  if (!surface || surface->isLost())
    target.gpuCopy = surface = std::make_shared<Surface>(target.width(), target.height());
  return *surface;
}

GLuint gpuCopyOf(const Texture& texture) {
  if (texture.isTarget()) return surfaceOf(texture).picture();
  auto copy = std::static_pointer_cast<GpuTexture>(texture.gpuCopy);
  if (copy && !copy->picture.isLost()) return copy->picture.id();
  copy = std::make_shared<GpuTexture>();
  texture.gpuCopy = copy;
  gl.ActiveTexture(GL_TEXTURE0);
  gl.BindTexture(GL_TEXTURE_2D, copy->picture.id());
  gl.PixelStorei(GL_UNPACK_ALIGNMENT, 1);
  gl.TexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.width(), texture.height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                texture.pixels().data());
  gl.GenerateMipmap(GL_TEXTURE_2D);
  // This filter reads the smaller images too, so they have to be generated from the uploaded
  // pixels.
  gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
  return copy->picture.id();
}

}  // namespace engine
