#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/math.h"
#include "engine/draw/picture.h"

namespace Engine {

// A colour as the GPU blends it: alpha multiplied in. With an alpha of 0 it is added to what is there.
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

// Pixels on the GPU. It goes with its last user.
class Texture {
 public:
  enum class Kind {
    Picture,
    Small,   // a picture that is often shown at less than its size: it keeps smaller copies, and never changes. At least 4 x 4
    Glyphs,  // one byte a pixel, which stands for white of that alpha
    Target,  // what a camera draws into
  };
  Texture(int width, int height, Kind kind = Kind::Picture, const void* pixels = nullptr);
  explicit Texture(const Picture& picture, Kind kind = Kind::Picture);
  Texture(const Texture&) = delete;
  ~Texture();
  void Update(int x, int y, int width, int height, const void* pixels);  // rows from the top, without gaps
  void Replace(const Picture& picture);                                  // the same picture in another size

  int width, height;
  const Kind kind;
  uint32_t id;
};

// Values for a shader's own variables, by name.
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

// A program for the GPU, whose fragment part is our own:
//   in vec2 uv; in vec4 color; in vec3 world; uniform sampler2D picture; out vec4 pixel;
// All colours have alpha multiplied in.
class Shader {
 public:
  explicit Shader(std::string_view fragment, Properties defaults = {});  // ContentError with the compiler's words
  Shader(const Shader&) = delete;
  ~Shader();

  // One of the built-in ones, or none:
  //   "Tint"       _Color multiplies; _FillPhase from 0 to 1 goes over to _FillColor
  //   "AlphaMask"  multiplies by the alpha of _MaskTex where _MaskMatrix puts the point: from 0 to 1, y upwards. _MaskRect is
  //                the part of the texture that is meant: a sprite's uv
  //   "RadialBlur" smears away from the centre by _Strength, from 0 to 1; _Zoom enlarges, _Flash brightens from 0.5 on
  static std::shared_ptr<Shader> Find(std::string_view name);

  const Properties defaults;
  const uint32_t id;
};

// How things are drawn that share it. A renderer may hold Properties of its own, which go before these.
struct Material {
  std::shared_ptr<Shader> shader;
  Properties properties;
};

// From the world to the screen, whose corners are -1 and 1: four columns of four.
using Projection = std::array<float, 16>;

// From the upper left corner, in pixels.
struct PixelRect {
  int x = 0, y = 0, width = 1 << 30, height = 1 << 30;
  bool operator==(const PixelRect&) const = default;
  bool Contains(int px, int py) const { return px >= x && py >= y && px < x + width && py < y + height; }
  PixelRect Within(const PixelRect& other) const;
};

// What triangles have in common that go out in one call.
struct Paint {
  const Texture* texture = nullptr;  // none: a white one
  const Material* material = nullptr;
  const Properties* overrides = nullptr;
  PixelRect clip;
  bool operator==(const Paint&) const = default;
};

// Everything that a frame draws.
struct DrawList {
  struct Call {
    Paint paint;
    uint32_t firstIndex, indexCount;
    bool operator==(const Call&) const = default;
  };
  struct Pass {
    const Texture* target;  // none: the screen
    std::optional<Color> clear;
    Projection projection;
    uint32_t firstCall, callCount;
    std::optional<const Texture*> copied;  // what fills the target first, shrunk or stretched to its size; none: the screen
    bool operator==(const Pass&) const = default;
  };
  std::vector<Vertex> vertices;
  std::vector<uint32_t> indices;
  std::vector<Call> calls;
  std::vector<Pass> passes;

  // Whether both are sure to give the same picture, as long as no texture has changed.
  bool ShowsTheSame(const DrawList& other) const;
};

// The graphics device. This one shows nothing: it stands in where nobody looks.
class Graphics {
 public:
  virtual ~Graphics() = default;
  virtual uint32_t CreateTexture(int, int, Texture::Kind, const void*) { return 0; }
  virtual void UpdateTexture(const Texture&, int, int, int, int, const void*) {}
  virtual void DestroyTexture(uint32_t) {}
  virtual uint32_t CreateShader(const std::string&) { return 0; }
  virtual void DestroyShader(uint32_t) {}
  virtual void Draw(const DrawList&) {}
  virtual Picture ReadScreen() { return {width, height}; }  // what has been drawn since the last Present
  virtual void Present() {}  // what has been drawn since then, if anything has
  virtual void Resize(int newWidth, int newHeight) { width = newWidth, height = newHeight; }

  int width = 1334, height = 750;  // of the screen, in pixels
  bool isStale = true;             // a texture, the screen's size or what lay over the window has changed: draw again in any case
  bool isHidden = false;           // nobody sees the window
};

// What everything draws with.
inline auto& graphics = *new std::unique_ptr<Graphics>(new Graphics);

std::unique_ptr<Graphics> OpenWindow(const char* title, int width, int height);
std::unique_ptr<Graphics> OpenOffscreen(int width, int height);  // needs no display

}  // namespace Engine
