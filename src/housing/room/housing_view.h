#pragma once
#include "engine/motion/tween.h"
#include "housing/room/display_sort_order.h"
#include "housing/room/vuvo_camera.h"
#include "housing/view.h"

namespace Velnor::Vuvo2 {

class InteriorView;

// The empty room: floor, walls and surroundings.
class ThemeView : public ViewBase {
 public:
  Task<> Show(std::string fileName, int size);  // replaces the current one once the images are loaded
  void SetTint(const Color& next);
  static std::string Path(const std::string& fileName, int size);
  LAYOUT_OF(ViewBase, ThemeView);

 private:
  friend class VuvoHousingView;
  void Set(const std::string& next);

  Ref<Object> room;
  std::string path;
  Color tint;
};

// A furnished room. When it switches to another one, views of furniture that is in both are kept.
class VuvoHousingView : public ViewBase {
 public:
  Subject<Ref<IInteriorView>> OnInteriorTap{this};
  VuvoDisplaySortOrder DisplaySort;  // also sorts the residents, who add themselves

  struct Room {
    std::string theme;
    int size = 0, extension = 1;
    std::vector<OrnamentArgument> interiors;
  };
  void Show(Room next) { loading = Load(std::move(next)); }  // changes everything in one frame, once all images are loaded
  void Show(const VuvoHousing& housing) {
    Show(Room{housing.ThemePrefabName, housing.RoomSize, housing.Extension, housing.GetInteriors()});
  }
  bool IsShown() const { return isShown; }

  // Creates furniture that the player is about to place. It becomes part of the room when it gets its server id (SetID); otherwise the next
  // Show, or Remove, deletes it.
  Task<Ref<IInteriorView>> CreatePlaceInterior(OrnamentArgument interior);
  Ref<IInteriorView> Find(const PlaceID& id) const;
  void Remove(const PlaceID& id);

  // Creates the placement grid for furniture of this category, or for residents. The caller destroys it.
  Ref<MoveDetector> CreateDetector(SubCategory category);

  void EnableTapInteriors(bool isOn);
  void SetTint(const Color& tint, Ref<IInteriorView> except = {});  // of the room, its furniture and its residents
  ThemeView& Them() const { return *theme; }
  Object& Root(DetectorCategory surface) const { return *roots.at(static_cast<size_t>(surface)); }  // parent of the items on it

  void OnLateFrame() override { DisplaySort.Sort(); }
  LAYOUT_OF(ViewBase, VuvoHousingView, theme, roots);

 private:
  Task<> Load(Room next);
  InteriorView& Create(const OrnamentArgument& interior);
  void RemoveView(InteriorView& view);

  Ref<ThemeView> theme;
  std::vector<Ref<Object>> roots;  // indexed by DetectorCategory
  std::vector<Ref<InteriorView>> interiors;
  Task<> loading;
  int roomSize = 0;
  bool isShown = false, takesTaps = true;
};

// A room with its camera and its background.
class VuvoView : public ViewBase {
 public:
  Subject<Ref<IInteriorView>> OnInteriorTap{this};

  bool IsInitialized() const { return housing->IsShown(); }  // the first room is shown
  void Renewal(const IHousingCharacters& next) { housing->Show(*next.Current); }
  VuvoHousingView& Housing() const { return *housing; }
  VuvoCamera& Camera() const { return *vuvoCamera; }

  void EnableTapCharacter();  // furniture and residents
  void DisableTapCharacter();
  void Raise(bool isOn);  // true: moves the room up, so that buttons at the bottom don't cover its front corner

  void OnCreate() override;
  LAYOUT_OF(ViewBase, VuvoView, housing, vuvoCamera);

 private:
  Ref<VuvoHousingView> housing;
  Ref<VuvoCamera> vuvoCamera;
  float height = 0;  // normal y of the room
  Tween raising;
};

}  // namespace Velnor::Vuvo2
