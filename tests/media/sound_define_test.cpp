/*
 * Pins the numeric values of the music and effect enumerators and the labels that GetLabel returns
 * for them. The samples come from different number ranges.
 */
#include "media/sound_define.h"

#include <gtest/gtest.h>

namespace Velnor {
namespace {

// Labels can't be derived from the enumerator's name by one rule: SeAdvPunch3 gives
// se_adv_punch_3, but SeAdvGlass2 gives se_adv_glass2. Numbers and digits in names differ too:
// Bgm006 is 3005 and Bgm278 is 3277. None is 0 with an empty label.
TEST(SoundDefine, NumbersAndLabelsAreThoseOfTheCues) {
  for (auto& [type, number, label] : std::initializer_list<std::tuple<BGMType, int, std::string>>{
           {BGMType::None, 0, ""},
           {BGMType::BgmHome, 1000, "bgm_home"},
           {BGMType::BgmGacha, 1006, "bgm_gacha"},
           {BGMType::InternalBgmTitleIntro, 100, "internal_bgm_title_intro"},
           {BGMType::Bgm006, 3005, "bgm006"},
           {BGMType::Bgm278, 3277, "bgm278"},
           {BGMType::SongOneMoreRound, 4028, "song_one_more_round"}}) {
    EXPECT_EQ(static_cast<int>(type), number);
    EXPECT_EQ(GetLabel(type), label);
  }
  for (auto& [type, number, label] : std::initializer_list<std::tuple<SEType, int, std::string>>{
           {SEType::None, 0, ""},
           {SEType::SeOkStrong, 112, "se_ok_strong"},
           {SEType::SeAny05, 119, "se_any_05"},
           {SEType::SeBattleShockwave, 1051, "se_battle_shockwave"},
           {SEType::SeBattleAttackSlice2, 1049, "se_battle_attack_slice2"},
           {SEType::SeCondensing, 2019, "se_condensing"},
           {SEType::SeAdvPunch3, 3019, "se_adv_punch_3"},
           {SEType::SeAdvGlassD, 3023, "se_adv_glass_d"},
           {SEType::SeAdvGlass2, 3030, "se_adv_glass2"},
           {SEType::SeAdvAnyCloth03, 3061, "se_adv_any_cloth_03"}}) {
    EXPECT_EQ(static_cast<int>(type), number) << label;
    EXPECT_EQ(GetLabel(type), label);
  }
}

}  // namespace
}  // namespace Velnor
