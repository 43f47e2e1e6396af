#pragma once
#include "ui/image_loader.h"

namespace Velnor {

// Kinds of images that are loaded by name. Each has its own path prefix.
NAMED_ENUM(ImageKind, CharacterIcon, CharacterLargeIcon, CharacterBattleIcon, CharacterCard, CharacterCardImage, CharacterWaistUpImage,
           PersonIcon, EnemyImage, DailyQuestIcon, ItemIcon, SimpleItemIcon, StillIcon, Still, EmblemIcon, GalleryEmblem, InteriorIcon,
           BattleSkillIcon, VipClassIcon, FirstTutorialImage, CharacterDrawn, CharacterSlab)

//   image = IconLoader::LoadItemIcon(item.Image, *icon);
// Keep the result while the image is shown. Overwriting it discards the previous request, which could otherwise complete later.
namespace IconLoader {
Subscription Load(ImageKind kind, const std::string& name, Image& target);  // empty name: shows nothing
Subscription Preload(ImageKind kind, const std::string& name);              // while the result is kept, Load() shows it immediately
// For CharacterCardImage: the name of another image of the character ("victory", "defeat", "arrival", or "rival" for opponents),
// or the given name if there is none.
std::string InPose(const std::string& character, const std::string& pose);
template <ImageKind kind>
Subscription LoadKind(const std::string& name, Image& target) { return Load(kind, name, target); }

// Shortcuts for frequent kinds.
constexpr auto LoadCharacterIcon = LoadKind<ImageKind::CharacterIcon>;
constexpr auto LoadPersonIcon = LoadKind<ImageKind::PersonIcon>;
constexpr auto LoadStillIcon = LoadKind<ImageKind::StillIcon>;
constexpr auto LoadItemIcon = LoadKind<ImageKind::ItemIcon>;
constexpr auto LoadSimpleItemIcon = LoadKind<ImageKind::SimpleItemIcon>;
constexpr auto LoadInteriorIcon = LoadKind<ImageKind::InteriorIcon>;
constexpr auto LoadBattleSkillIcon = LoadKind<ImageKind::BattleSkillIcon>;
constexpr auto LoadEmblemIcon = LoadKind<ImageKind::EmblemIcon>;
Subscription LoadMonoEmblem(const std::string& teamIcon, Image& target);  // a team's emblem, large and white
}  // namespace IconLoader

namespace StillLoader { constexpr auto LoadStill = IconLoader::LoadKind<ImageKind::Still>; }
namespace CharacterCardLoader { constexpr auto LoadCharacterCardImage = IconLoader::LoadKind<ImageKind::CharacterCardImage>; }
namespace CharacterWaistUpLoader { constexpr auto LoadCharacterWaistUpImage = IconLoader::LoadKind<ImageKind::CharacterWaistUpImage>; }
namespace EnemyImageLoader { constexpr auto LoadEnemyImage = IconLoader::LoadKind<ImageKind::EnemyImage>; }
namespace DailyBannerLoader { constexpr auto LoadDailyBannerImage = IconLoader::LoadKind<ImageKind::DailyQuestIcon>; }
namespace FirstTutorialLoader { constexpr auto LoadFirstTutorialImage = IconLoader::LoadKind<ImageKind::FirstTutorialImage>; }
namespace GachaEmblemLoader { constexpr auto LoadGachaEmblemSpriteImage = IconLoader::LoadMonoEmblem; }
namespace GalleryEmblemLoader { constexpr auto LoadGalleryEmblem = IconLoader::LoadKind<ImageKind::GalleryEmblem>; }

// Icon of a player's profile: a character or a team emblem.
namespace ProfileIconLoader { Subscription LoadProfileIcon(int referenceId, int category, Image& target); }
namespace ProfileImageLoader { Subscription LoadProfileImage(int referenceId, int category, Image& target); }  // large

// Images on the server. Banners show an error icon if loading fails.
namespace BannerLoader { Subscription LoadBanner(const std::string& path, Image& target); }
namespace GachaLoader { constexpr auto LoadGachaTopBanner = BannerLoader::LoadBanner, LoadGachaTitleBanner = BannerLoader::LoadBanner; }
namespace TipsImageLoader { constexpr auto LoadTips = BannerLoader::LoadBanner; }
namespace LoginBonusLoader {
Subscription LoadLoginBonusImage(const std::string& path, std::function<void(const ImageLoader::SpritePtr&)> onComplete);
Subscription PreLoadLoginBonusImage(const std::string& path);
}  // namespace LoginBonusLoader

}  // namespace Velnor
