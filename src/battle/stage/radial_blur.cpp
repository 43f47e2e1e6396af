/*
 * Plays a timed full-screen effect by redirecting the camera of its object into a texture and
 * showing that texture through a second camera with the RadialBlur material. Play() stores the
 * goal and switches the redirection on. OnFrame() then moves the shader values towards the goal
 * and switches it off after the longest of the three times.
 */
#include "battle/stage/radial_blur.h"

#include "engine/core/clock.h"

namespace Velnor::Battle {

// Fills the struct as six consecutive floats starting at blurStrength, so the order and number of
// its fields must match the text.
bool FromText(const std::string& text, DeadBlurSetting& setting) { return ReadNumbers(text, &setting.blurStrength, 6); }

void PostEffectRadiationBlur::Play(const DeadBlurSetting& setting) {
  goal = setting;
  time = 0;
  SetActive(true);
}

void PostEffectRadiationBlur::SetActive(bool value) {
  const auto camera = object->Get<Camera>();
  // Clearing the camera's target ends the redirection. The screen object is kept for the next
  // Play().
  if (!value) {
    camera->target = nullptr;
    texture = nullptr;
    if (screen) screen->SetActive(false);
    if (image) image->sprite = nullptr;
    return;
  }
  // Built on first use only. Later calls reuse the objects and at most replace the texture.
  if (!screen) {
    screen = &Object::Create("blur", &object->Root());
    Camera& effectCamera = screen->Add<Camera>();
    effectCamera.layers.bits = 0;  // renders only the canvas below
    effectCamera.depth = camera->depth + 0.5f;
    Object& canvas = Object::Create("sheet", screen.Get());
    canvas.Add<Canvas>().camera = &effectCamera;
    Object& fullScreen = Object::Create("image", &canvas);
    fullScreen.transform.anchorMin = {0, 0};
    fullScreen.transform.anchorMax = {1, 1};
    image = &fullScreen.Add<Image>();
    image->takesPointers = false;
    image->material = std::make_shared<Material>(Material{Shader::Find("RadialBlur"), {}});
  }
  screen->SetActive(true);
  const int width = graphics->width, height = graphics->height;
  // Makes the call from OnFrame() cheap: a new texture is created only if there is none or the
  // window size has changed.
  if (texture && texture->width == width && texture->height == height) return;
  camera->target = texture = std::make_shared<Texture>(width, height, Texture::Kind::Target);
  auto sprite = std::make_shared<Sprite>();
  sprite->texture = texture;
  sprite->size = {float(width), float(height)};
  image->sprite = std::move(sprite);
}

void PostEffectRadiationBlur::OnFrame() {
  VorbexBase::OnFrame();
  // The texture also serves as the sign that the effect is running.
  if (!texture) return;
  time += unscaledClock.Frame();  // independent of slow motion
  if (time >= std::max({goal.blurTime, goal.zoomTime, goal.flashTime})) return SetActive(false);
  SetActive(true);  // adapts to a new window size
  const auto set = [this](const char* name, float from, float to, float seconds) {
    // A duration of 0 gives the final value at once, without dividing by zero.
    image->overrides.Set(name, Lerp(from, to, time < seconds ? time / seconds : 1));
  };
  set("_Strength", 0, goal.blurStrength, goal.blurTime);
  set("_Zoom", 1, goal.zoomEndValue, goal.zoomTime);
  set("_Flash", 0.5f, goal.flashEndValue, goal.flashTime);  // 0.5: original brightness
}

}  // namespace Velnor::Battle
