#pragma once
#include "engine/motion/tween.h"
#include "housing/room/display_sort_order.h"
#include "housing/room/vuvo_camera.h"
#include "housing/view.h"

namespace Velnor::Vuvo2 {

class InteriorView;

// The room itself: its floor, its walls, and what lies around.
class ThemeView : public ViewBase {
 public:
  Task<> Show(std::string fileName, int size);  // in place of the one that is shown, as soon as it has been read
  void SetTint(const Color& next);
  static std::string Path(const std::string& fileName, int size);
  LAYOUT_OF(ViewBase, ThemeView);

 private:
  friend class VuvoHousingView;
  void Set(const std::string& next);

  Ref<Object> picture;
  std::string path;
  Color tint;
};

// One furnished room. It can show another one: whatever is the same in both stays.
class VuvoHousingView : public ViewBase {
 public:
  Subject<Ref<IInteriorView>> OnInteriorTap{this};
  VuvoDisplaySortOrder DisplaySort;  // residents put themselves in too

  struct Room {
    std::string theme;
    int size = 0, extension = 1;
    std::vector<OrnamentArgument> interiors;
  };
  void Show(Room next) { loading = Load(std::move(next)); }  // all at once, as soon as it has been read
  void Show(const VuvoHousing& housing) {
    Show(Room{housing.ThemePrefabName, housing.RoomSize, housing.Extension, housing.GetInteriors()});
  }
  bool IsShown() const { return isShown; }

  // Something new that the player is about to place. It belongs to the room once it has the id that the server gave it; else the next
  // Show takes it away, or Remove does.
  Task<Ref<IInteriorView>> CreatePlaceInterior(OrnamentArgument interior);
  Ref<IInteriorView> Find(const PlaceID& id) const;
  void Remove(const PlaceID& id);

  // Where things of this kind, or residents, can be moved to. Whoever asks for it destroys it.
  Ref<MoveDetector> CreateDetector(SubCategory category);

  void EnableTapInteriors(bool isOn);
  void SetTint(const Color& tint, Ref<IInteriorView> except = {});  // the room and all in it, residents too
  ThemeView& Them() const { return *theme; }
  Object& Root(DetectorCategory surface) const { return *roots.at(static_cast<size_t>(surface)); }  // things stand below it by their cells

  void OnLateFrame() override { DisplaySort.Sort(); }
  LAYOUT_OF(ViewBase, VuvoHousingView, theme, roots);

 private:
  Task<> Load(Room next);
  InteriorView& Create(const OrnamentArgument& interior);
  void TakeAway(InteriorView& view);

  Ref<ThemeView> theme;
  std::vector<Ref<Object>> roots;  // in the order of DetectorCategory
  std::vector<Ref<InteriorView>> interiors;
  Task<> loading;
  int roomSize = 0;
  bool isShown = false, takesTaps = true;
};

// The room on the screen: with its camera, and what lies behind.
class VuvoView : public ViewBase {
 public:
  Subject<Ref<IInteriorView>> OnInteriorTap{this};

  bool IsInitialized() const { return housing->IsShown(); }  // the first room stands
  void Renewal(const IHousingCharacters& next) { housing->Show(*next.Current); }
  VuvoHousingView& Housing() const { return *housing; }
  VuvoCamera& Camera() const { return *vuvoCamera; }

  void EnableTapCharacter();   // furniture and residents
  void DisableTapCharacter();
  void Raise(bool isOn);       // so that buttons at the foot of the screen leave the front corner free

  void OnCreate() override;
  LAYOUT_OF(ViewBase, VuvoView, housing, vuvoCamera);

 private:
  Ref<VuvoHousingView> housing;
  Ref<VuvoCamera> vuvoCamera;
  float height = 0;
  Tween raising;
};

}  // namespace Velnor::Vuvo2
