/*
 * Connects the drawing types to the active device: textures and shaders create their GPU objects
 * through `graphics` and release them there. Changes to textures set isStale, because
 * ShowsTheSame() compares addresses and can't notice new pixels.
 */
#include "engine/draw/graphics.h"

namespace Engine {

Color32::Color32(const Color& color) {
  // Adding 0.5 rounds to the nearest byte: half-transparent (1, 0.5, 0) becomes 128, 64, 0 with
  // alpha 128.
  const auto byte = [](float value) { return static_cast<uint8_t>(ToInt(Clamp01(value) * 255 + 0.5f)); };
  const float alpha = Clamp01(color.a);
  r = byte(color.r * alpha), g = byte(color.g * alpha), b = byte(color.b * alpha), a = byte(alpha);
}

Texture::Texture(int width, int height, Kind kind, const void* pixels)
    : width(width), height(height), kind(kind), id(graphics->CreateTexture(width, height, kind, pixels)) {
  graphics->isStale = true;  // ShowsTheSame() compares addresses, and this may be that of a destroyed texture
}
Texture::Texture(const Bitmap& bitmap, Kind kind) : Texture(bitmap.width, bitmap.height, kind, bitmap.pixels.data()) {}
Texture::~Texture() {
  // The device may already be gone when the last textures are destroyed.
  if (graphics) graphics->DestroyTexture(id);
}
void Texture::Update(int x, int y, int width, int height, const void* pixels) {
  graphics->UpdateTexture(*this, x, y, width, height, pixels);
  graphics->isStale = true;
}
void Texture::Replace(const Bitmap& bitmap) {
  // The storage of a GL texture has a fixed size, so a new one is created. `id` changes, but the
  // address of this object doesn't.
  graphics->DestroyTexture(id);
  width = bitmap.width, height = bitmap.height;
  id = graphics->CreateTexture(width, height, kind, bitmap.pixels.data());
  graphics->isStale = true;
}

void Properties::Set(std::string_view name, Value value) {
  for (auto& entry : entries) {
    if (entry.name == name) return void(entry.value = std::move(value));
  }
  // May move the entries, which invalidates pointers returned by Find().
  entries.push_back({std::string(name), std::move(value)});
}

const Properties::Value* Properties::Find(std::string_view name) const {
  for (auto& entry : entries) {
    if (entry.name == name) return &entry.value;
  }
  return nullptr;
}

// If compiling throws, the destructor doesn't run, so no invalid id is destroyed.
Shader::Shader(std::string_view fragment, Properties defaults)
    : defaults(std::move(defaults)), id(graphics->CreateShader(std::string(fragment))) {}
Shader::~Shader() {
  if (graphics) graphics->DestroyShader(id);
}

bool DrawList::ShowsTheSame(const DrawList& other) const {
  // Checking one list is enough, since the calls are equal by then.
  const auto isPlain = [](const Call& call) { return !call.paint.material; };  // a material's values may change at any time
  return vertices == other.vertices && indices == other.indices && calls == other.calls && passes == other.passes &&
         std::ranges::all_of(calls, isPlain);
}

PixelRect PixelRect::Within(const PixelRect& other) const {
  const int left = std::max(x, other.x), top = std::max(y, other.y);
  // Without overlap the difference is negative and becomes 0. For example, x 10 and width 50
  // within 0 to 40 gives min(60, 40) - 10 = 30.
  return {left, top, std::max(0, std::min(x + width, other.x + other.width) - left),
          std::max(0, std::min(y + height, other.y + other.height) - top)};
}

}  // namespace Engine
