/*
 * Translates names and ids from the game's data into addresses and hands them to the shared
 * ImageLoader, which caches by address. Packaged images get a prefix chosen by their kind and are
 * read as assets; banners and login bonus images use their server path unchanged. The profile
 * functions first look up a team or character to find its icon name. Callers hold the returned
 * Subscription for as long as they need the image.
 */
#include "ui/icon_loader.h"

#include "common/constants/player.h"
#include "datastore/icon_type.h"
#include "engine/assets/assets.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/roster.h"

namespace Velnor {

static std::string AddressOf(ImageKind kind, const std::string& name) {
  // Indexed by ImageKind, so both lists must keep the same order and length. ItemIcon has the
  // value 9 and thus takes the tenth entry, "ItemIcon/".
  static constexpr const char* beginnings[] = {
      "Character/chara_icon_s_",  "Character/chara_icon_l_",    "Character/chara_battle_", "Character/chara_card_",
      "Character/chara_waistup_l_", "Character/chara_waistup_s_", "Character/chara_person_", "Enemy/",
      "Quest/Daily/",             "ItemIcon/",                  "SimpleItemIcon/",         "StillThumbnailImage/",
      "StillImage/",              "TeamEmblem/",                "TeamEmblem/Gallery/icon_gallery_emblem_", "Interior/interior_icon_",
      "BattleSkillIcon/",         "VipIcon/",                   "Tutorial/",                "Character/chara_drawn_",
      "Character/chara_slab_"};
  return beginnings[static_cast<int>(kind)] + name;
}

// Stands in for the asset source when the name is empty: its null result turns the target image
// off and removes the loading icon, without a search for an asset.
static Task<ImageLoader::SpritePtr> LoadNothing(std::string) { co_return nullptr; }
static ImageLoader::Source SourceOf(const std::string& name) { return name.empty() ? LoadNothing : Assets::LoadSprite; }

Subscription IconLoader::Load(ImageKind kind, const std::string& name, Image& target) {
  return ImageLoader::Shared().LoadImage(AddressOf(kind, name), SourceOf(name), target);
}
Subscription IconLoader::Preload(ImageKind kind, const std::string& name) {
  // The callback does nothing; holding the subscription is what keeps the entry cached. Load()
  // with the same kind and name forms the same address and so finds it.
  return ImageLoader::Shared().LoadImage(AddressOf(kind, name), SourceOf(name), [](auto&) {});
}

// "victory" for a character "c01" gives "c01_victory" if that card image exists, otherwise "c01".
// The result has no prefix, since Load() adds it.
std::string IconLoader::InPose(const std::string& character, const std::string& pose) {
  const std::string name = character + "_" + pose;
  return Engine::Sprite::Exists(AddressOf(ImageKind::CharacterCardImage, name)) ? name : character;
}

Subscription IconLoader::LoadMonoEmblem(const std::string& teamIcon, Image& target) {
  return LoadEmblemIcon(Model::Icon::IconType::ToMonoTeamLargeEmblemName(teamIcon), target);
}

Subscription ProfileIconLoader::LoadProfileIcon(int referenceId, int category, Image& target) {
  // The category decides which table referenceId belongs to. Everything other than Team is looked
  // up as a character.
  if (category == Server::Const::AppConst::ProfileIconCategories::Team) {
    const auto& team = MasterDataManager::Get<MasterData::Teams>().FindOrEmpty(referenceId);
    return IconLoader::LoadEmblemIcon(Model::Icon::IconType::ToTeamEmblemName(team.IconName), target);
  }
  return IconLoader::LoadCharacterIcon(MasterDataManager::Get<MasterData::Characters>().FindOrEmpty(referenceId).IconName, target);
}

Subscription ProfileImageLoader::LoadProfileImage(int referenceId, int category, Image& target) {
  using MasterDataManager::Get;
  if (category == Server::Const::AppConst::ProfileIconCategories::Team)
    return IconLoader::LoadMonoEmblem(Get<MasterData::Teams>().FindOrEmpty(referenceId).IconName, target);
  return CharacterWaistUpLoader::LoadCharacterWaistUpImage(Get<MasterData::Characters>().FindOrEmpty(referenceId).IconName, target);
}

Subscription BannerLoader::LoadBanner(const std::string& path, Image& target) {
  // The path is both the cache key and the download path. The last argument turns on the error
  // icon.
  return ImageLoader::Shared().LoadImage(path, ImageLoader::LoadSpriteFromUrl, target, true);
}

Subscription LoginBonusLoader::LoadLoginBonusImage(const std::string& path, std::function<void(const ImageLoader::SpritePtr&)> onComplete) {
  return ImageLoader::Shared().LoadImage(path, ImageLoader::LoadSpriteFromUrl, std::move(onComplete));
}
// Shares the cache entry of a later LoadLoginBonusImage() for the same path, as long as this
// result is kept.
Subscription LoginBonusLoader::PreLoadLoginBonusImage(const std::string& path) { return LoadLoginBonusImage(path, [](auto&) {}); }

}  // namespace Velnor
