/*
 * Holds the source and default properties of the built-in fragment shaders and hands them out by
 * name. Shader::Find builds a shader on first use and shares it as long as someone holds it; an
 * unknown name gives null.
 */
#include <map>

#include "engine/draw/graphics.h"

namespace Engine {

// RadialBlur takes the mean of 12 samples between the pixel and a point nearer to the center. The
// default _Flash of 0.5 is doubled to 1, which keeps the brightness.
static const struct {
  std::string_view name, fragment;
  Properties defaults;
} builtIn[] = {
    {"Tint", R"(
uniform vec4 _Color, _FillColor;
uniform float _FillPhase;
void main() {
  vec4 drawn = texture(image, uv) * color;
  pixel = vec4(mix(drawn.rgb * _Color.rgb, _FillColor.rgb * drawn.a, _FillPhase), drawn.a) * _Color.a;
})", {{{"_Color", Color{1, 1, 1, 1}}}}},
    {"AlphaMask", R"(
uniform sampler2D _MaskTex;
uniform mat4 _MaskMatrix;
uniform vec4 _MaskRect;
void main() {
  vec2 at = (_MaskMatrix * vec4(world, 1.0)).xy;
  bool isInside = all(greaterThanEqual(at, vec2(0.0))) && all(lessThanEqual(at, vec2(1.0)));
  float mask = texture(_MaskTex, _MaskRect.xy + vec2(at.x, 1.0 - at.y) * _MaskRect.zw).a;
  pixel = texture(image, uv) * color * (isInside ? mask : 0.0);
})", {{{"_MaskRect", Color{0, 0, 1, 1}}}}},
    {"RadialBlur", R"(
uniform float _Strength, _Zoom, _Flash;
void main() {
  vec2 fromCenter = (uv - 0.5) / _Zoom;
  vec4 sum = vec4(0.0);
  for (int i = 0; i < 12; ++i) sum += texture(image, 0.5 + fromCenter * (1.0 - _Strength * float(i) / 11.0));
  pixel = vec4(sum.rgb / 12.0 * 2.0 * _Flash, 1.0) * color;
})", {{{"_Zoom", 1.0f}, {"_Flash", 0.5f}}}},
};

std::shared_ptr<Shader> Shader::Find(std::string_view name) {
  static std::map<std::string_view, std::weak_ptr<Shader>> found;
  for (const auto& known : builtIn) {
    if (known.name != name) continue;
    auto shader = found[known.name].lock();
    // The key is the name in the table, which lasts; the view passed in may point to text that is
    // gone by the next call.
    if (!shader) found[known.name] = shader = std::make_shared<Shader>(known.fragment, known.defaults);
    return shader;
  }
  return nullptr;
}

}  // namespace Engine
