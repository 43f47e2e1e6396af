#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/math.h"
#include "engine/draw/bitmap.h"

namespace Engine {

// 8-bit color with premultiplied alpha. With an alpha of 0 it is added to the background (additive blending).
struct Color32 {
  uint8_t r = 255, g = 255, b = 255, a = 255;
  Color32() = default;
  explicit Color32(const Color& color);
  bool operator==(const Color32&) const = default;
};

struct Vertex {
  Vec3 position;
  Vec2 uv;  // (0, 0) is the upper left corner of the texture
  Color32 color;
  bool operator==(const Vertex&) const = default;
};

// Image in GPU memory, which is freed with this object.
class Texture {
 public:
  enum class Kind {
    Image,
    Small,   // with mipmaps, for images that are often drawn reduced; at least 4 x 4, and never passed to Update()
    Glyphs,  // one byte per pixel: the alpha of white
    Target,  // render target of a camera
  };
  Texture(int width, int height, Kind kind = Kind::Image, const void* pixels = nullptr);
  explicit Texture(const Bitmap& bitmap, Kind kind = Kind::Image);
  Texture(const Texture&) = delete;
  ~Texture();
  void Update(int x, int y, int width, int height, const void* pixels);  // rows from the top, tightly packed
  void Replace(const Bitmap& bitmap);                                    // changes the resolution, while sprites keep using this object

  int width, height;
  const Kind kind;
  uint32_t id;
};

// Uniform values of a shader, by name.
class Properties {
 public:
  using Value = std::variant<float, Color, Matrix, std::shared_ptr<Texture>>;
  struct Entry {
    std::string name;
    Value value;
  };
  void Set(std::string_view name, Value value);
  const Value* Find(std::string_view name) const;
  std::vector<Entry> entries;
};

// Shader program. These declarations are added to the given fragment shader:
//   in vec2 uv; in vec4 color; in vec3 world; uniform sampler2D image; out vec4 pixel;
// All colors have premultiplied alpha.
class Shader {
 public:
  explicit Shader(std::string_view fragment, Properties defaults = {});  // throws ContentError with the compiler's message
  Shader(const Shader&) = delete;
  ~Shader();

  // Returns a built-in shader, or null if the name is unknown:
  //   "Tint"       multiplies by _Color, then blends towards _FillColor by _FillPhase, 0 to 1
  //   "AlphaMask"  multiplies by the alpha of _MaskTex. _MaskMatrix maps world positions to the mask, from (0, 0) at the lower left to
  //                (1, 1); outside, nothing is drawn. _MaskRect: region of the texture, like Sprite::uv
  //   "RadialBlur" blurs away from the center by _Strength, 0 to 1; _Zoom magnifies; _Flash is the brightness, 0.5 leaves it unchanged
  static std::shared_ptr<Shader> Find(std::string_view name);

  const Properties defaults;
  const uint32_t id;
};

// Shader and uniform values that several graphics can share. A graphic's own `overrides` take precedence.
struct Material {
  std::shared_ptr<Shader> shader;
  Properties properties;
};

// 4 x 4 matrix from world to clip space, column by column.
using Projection = std::array<float, 16>;

// Rectangle in pixels, from the upper left corner. Default: unlimited.
struct PixelRect {
  int x = 0, y = 0, width = 1 << 30, height = 1 << 30;
  bool operator==(const PixelRect&) const = default;
  bool Contains(int px, int py) const { return px >= x && py >= y && px < x + width && py < y + height; }
  PixelRect Within(const PixelRect& other) const;
};

// Render state of a draw call: triangles with the same state can share a call.
struct Paint {
  const Texture* texture = nullptr;  // null: plain white
  const Material* material = nullptr;
  const Properties* overrides = nullptr;
  PixelRect clip;
  bool operator==(const Paint&) const = default;
};

// Geometry and draw calls of a frame.
struct DrawList {
  struct Call {
    Paint paint;
    uint32_t firstIndex, indexCount;
    bool operator==(const Call&) const = default;
  };
  struct Pass {
    const Texture* target;  // null: the screen
    std::optional<Color> clear;
    Projection projection;
    uint32_t firstCall, callCount;
    std::optional<const Texture*> copied;  // image that is first copied into the target, scaled to its size; null: the screen
    bool operator==(const Pass&) const = default;
  };
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;
  std::vector<Call> calls;
  std::vector<Pass> passes;

  // Returns true if both certainly render the same image, provided that no texture has changed. Always false with materials.
  bool ShowsTheSame(const DrawList& other) const;
};

// Graphics device. This base class renders nothing: it is used where no output is needed.
class Graphics {
 public:
  virtual ~Graphics() = default;
  virtual uint32_t CreateTexture(int, int, Texture::Kind, const void*) { return 0; }
  virtual void UpdateTexture(const Texture&, int, int, int, int, const void*) {}
  virtual void DestroyTexture(uint32_t) {}
  virtual uint32_t CreateShader(const std::string&) { return 0; }
  virtual void DestroyShader(uint32_t) {}
  virtual void Draw(const DrawList&) {}
  virtual Bitmap ReadScreen() { return {width, height}; }  // the image rendered since the last Present()
  virtual void Present() {}  // shows the rendered image; does nothing if Draw() hasn't been called since the last time
  virtual void Resize(int newWidth, int newHeight) { width = newWidth, height = newHeight; }

  int width = 1334, height = 750;  // of the screen, in pixels
  bool isStale = true;             // the next frame must be rendered: a texture, the screen's size or the window's state has changed
  bool isHidden = false;           // the window is hidden or minimized
};

// The active device.
inline auto& graphics = *new std::unique_ptr<Graphics>(new Graphics);

std::unique_ptr<Graphics> OpenWindow(const char* title, int width, int height);
std::unique_ptr<Graphics> OpenOffscreen(int width, int height);  // needs no display

}  // namespace Engine
