/*
 * Sets up cameras and canvases from the settings in their layouts. A table of bands ties each
 * camera depth type to a base depth and a layer name, and it also supplies the names that the
 * engine registers as layers. SetDepth and ReInitializeDepth change a setting and then run Setup
 * again, which rewrites the camera from all current settings.
 */
#include "ui/camera_setter.h"

#include <cstdio>

#include "engine/scene/template.h"

namespace Velnor {

struct Band {
  DepthType depth;
  int base;  // camera depth, to which DepthOffset is added
  const char* layer;
};
// The order matters: SetDepth uses an entry's index as the layer number of the object. Header is
// entry 4, so its layer is 4 and its mask 0x10. The render texture bands share the base depth of
// Scene_Under and differ from it only by layer.
static constexpr Band bands[] = {
    {DepthType::Background, -1000, "Background"},
    {DepthType::Scene_Under, -100, "Scene-under"},
    {DepthType::Scene_Middle, 0, "Scene-middle"},
    {DepthType::Scene_Over, 100, "Scene-over"},
    {DepthType::Header, 1000, "Header"},
    {DepthType::Adv, 2000, "ADV"},
    {DepthType::CommonDialog, 5000, "CommonDialog"},
    {DepthType::ScreenMask, 10000, "ScreenMask"},
    {DepthType::SystemDialog, 11000, "SystemDialog"},
    {DepthType::TouchEffect, 20000, "TouchEffect"},
    {DepthType::RenderTexture1, -100, "RenderTexture1"},
    {DepthType::RenderTexture2, -100, "RenderTexture2"},
};

std::vector<std::string> LayerNames() {
  std::vector<std::string> names;
  for (auto& band : bands) names.push_back(band.layer);
  return names;
}

// ---------------------------------------------------------------- cameras

void CameraSetter::OnCreate() {
  VorbexBase::OnCreate();
  if (IsEnabled()) Setup();
}

// Has no effect while the component is disabled; the offset isn't stored either.
void CameraSetter::ReInitializeDepth(int depth) {
  if (!IsEnabled()) return;
  DepthOffset = depth;
  Setup();
}

void CameraSetter::SetDepth(DepthType depth) {
  Depth = depth;
  object->layer = static_cast<int>(std::ranges::find(bands, depth, &Band::depth) - std::begin(bands));
  Setup();
}

static std::string Hexadecimal(uint32_t bits) {
  // Eight digits and the terminating zero.
  char digits[9];
  std::snprintf(digits, sizeof digits, "%08X", bits);
  return digits;
}

void CameraSetter::Setup() {
  if (Type == SettingType::Non) return;
  const auto camera = object->Get<Camera>();
  if (Depth != DepthType::Non) {
    const Band& band = *std::ranges::find(bands, Depth, &Band::depth);
    // Header with an offset of 5 gives 1005.
    camera->depth = static_cast<float>(band.base + DepthOffset);
    if (Type == SettingType::DepthOnly) return;
    if (Type != SettingType::Standard2D_ExceptCullingMask) {
      const auto layer = std::ranges::find(layerNames, band.layer);
      if (layer == layerNames.end())
        LogError("レイヤー名が見つかりません:[ " + std::string(band.layer) + " ] \n 基準 : [ " + NameOf(Depth) + " ]");
      // A layer name that isn't registered leaves the mask empty, so that the camera draws no
      // layer.
      camera->layers.bits = layer == layerNames.end() ? 0 : 1u << (layer - layerNames.begin());
      // The object is expected to be on the layer that its camera draws. A mismatch is only
      // logged, and both values stay as they are.
      const uint32_t objectLayerBit = 1u << object->layer;
      if (camera->layers.bits != objectLayerBit) {
        LogWarning("レイヤーが一致しません\ncullingMask=0x\t" + Hexadecimal(camera->layers.bits) + "\n" + object->name +
                   "=0x\t" + Hexadecimal(objectLayerBit));
      }
    }
  }

  camera->nearPlane = 0.3f;
  camera->farPlane = 1000;
  // SkelarViewer is orthographic too, although it also sets a field of view below.
  camera->isOrthographic = Type != SettingType::Standard3D;
  camera->clears = false;
  switch (Type) {
    case SettingType::Standard2D:
    case SettingType::Standard2D_ExceptCullingMask:
      object->SetLocalPosition({});
      object->transform.rotation = {};
      object->transform.scale = {1, 1, 1};
      camera->orthographicSize = 0;  // one unit is one pixel
      break;
    case SettingType::Standard3D:
      camera->fieldOfView = 12;
      break;
    case SettingType::SkelarViewer:
      camera->fieldOfView = DefaultFieldOfView;
      camera->farPlane = 200;
      camera->orthographicSize = 4.2f;
      break;
    case SettingType::StandardRenderTexture:
      camera->clears = true;
      camera->background = {0, 0, 0, 0};
      camera->orthographicSize = RenderTextureOrthographicSize;
      break;
    case SettingType::Vuvo:
      camera->orthographicSize = 2.8f;
      camera->nearPlane = 0.5f;
      break;
    default:
      break;
  }
}

// ---------------------------------------------------------------- canvases

void CanvasSetter::OnCreate() {
  VorbexBase::OnCreate();
  Setup();
}

void CanvasSetter::Setup() {
  if (Type == SettingType::Non) return;
  const auto canvas = object->Get<Canvas>();
  // Under gives (1000 - 1010) * 100 = -1000, Middle 0 and Over 1000, so offsets between -499 and
  // 499 keep these groups apart. Non keeps the order from the layout.
  if (Order != OrderType::Non)
    canvas->sortingOrder = (static_cast<int>(Order) - static_cast<int>(OrderType::Middle)) * 100 + OrderOffset;
  if (Type == SettingType::OrderOnly) return;
  if (Type == SettingType::Debug) {
    canvas->mode = CanvasMode::Overlay;
  } else {
    canvas->mode = CanvasMode::Camera;
    // The background lies behind the other canvases, at the distance of the far plane that most
    // camera types get above.
    canvas->planeDistance = Type == SettingType::Background ? 1000 : 100;
    if (!canvas->camera) LogWarning("not set camera");
  }
  canvas->match = Type == SettingType::Background ? CanvasMatch::Shrink : CanvasMatch::Expand;  // a background covers the screen
}

}  // namespace Velnor
