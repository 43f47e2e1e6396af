#pragma once
#include "ui/image_loader.h"

namespace Velnor {

// Which pictures a name can mean: each kind has its folder and its beginning.
NAMED_ENUM(PictureKind, CharacterIcon, CharacterLargeIcon, CharacterBattleIcon, CharacterCard, CharacterCardImage, CharacterWaistUpImage,
           PersonIcon, EnemyImage, DailyQuestIcon, ItemIcon, SimpleItemIcon, StillIcon, Still, EmblemIcon, GalleryEmblem, InteriorIcon,
           BattleSkillIcon, VipClassIcon, FirstTutorialImage, CharacterDrawn)

//   picture = IconLoader::Load(PictureKind::ItemIcon, item.Image, *icon);
// Whoever shows it keeps the result, so that a newer picture takes the place of one that is still on its way.
namespace IconLoader {
std::string AddressOf(PictureKind kind, const std::string& name);
Subscription Load(PictureKind kind, const std::string& name, Image& target);
Subscription LoadProfileIcon(int category, int referenceId, Image& target);  // who a player shows himself as: a character or a team
Subscription LoadBanner(const std::string& path, Image& target);  // one of the server's; a sign stands where none comes
}  // namespace IconLoader

}  // namespace Velnor
