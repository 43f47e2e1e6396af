/*
 * Names the music and effects that code can request without a string, and declares how a member
 * becomes a cue name. A member carries two facts: its number is the cue's id, and its spelling
 * produces the label by which the players look it up. Renaming a member therefore requests another
 * cue, and inserting one in the middle shifts the ids after it up to the next explicit value. Gaps
 * need such a value: numbered Bgm members equal their number plus 2999, so Bgm009 is 3008 and
 * Bgm011, with no Bgm010 before it, restarts at 3010.
 */
#pragma once
#include <string>

#include "engine/base/named_enum.h"

// clang-format off
namespace Velnor {

// Music and effects that the code refers to. The value of a member is the id of its cue, GetLabel() returns the cue's name.
NAMED_ENUM(BGMType,
           None = 0,
           InternalBgmTitleIntro = 100, InternalBgmTitle,
           BgmHome = 1000, BgmDaily, BgmPvp, BgmVuvo, BgmShop, BgmGacha = 1006,
           InternalBgmBattleResult = 2000, InternalBgmBattleField, InternalBgmBattleBoss,
           Bgm006 = 3005, Bgm007, Bgm008, Bgm009, Bgm011 = 3010, Bgm012, Bgm013, Bgm014, Bgm015, Bgm017 = 3016, Bgm018,
           Bgm019, Bgm022 = 3021, Bgm024 = 3023, Bgm025, Bgm026, Bgm027, Bgm028, Bgm031 = 3030, Bgm032, Bgm033, Bgm034,
           Bgm035, Bgm036, Bgm037, Bgm039 = 3038, Bgm040, Bgm041, Bgm042, Bgm043, Bgm045 = 3044, Bgm046, Bgm047, Bgm048,
           Bgm049, Bgm051 = 3050, Bgm052, Bgm053, Bgm054, Bgm056 = 3055, Bgm057, Bgm060 = 3059, Bgm068 = 3067, Bgm070 = 3069,
           Bgm071, Bgm072, Bgm074 = 3073, Bgm075, Bgm076, Bgm078 = 3077, Bgm081 = 3080, Bgm082, Bgm083, Bgm085 = 3084,
           Bgm086, Bgm087, Bgm089 = 3088, Bgm091 = 3090, Bgm092, Bgm093, Bgm094, Bgm097 = 3096, Bgm098, Bgm099, Bgm100,
           Bgm102 = 3101, Bgm103, Bgm105 = 3104, Bgm107 = 3106, Bgm108, Bgm109, Bgm110, Bgm111, Bgm112, Bgm114 = 3113,
           Bgm116 = 3115, Bgm117, Bgm118, Bgm119, Bgm120, Bgm121, Bgm122, Bgm123, Bgm124, Bgm129 = 3128, Bgm130, Bgm131,
           Bgm132, Bgm133, Bgm134, Bgm135, Bgm136, Bgm137, Bgm138, Bgm146 = 3145, Bgm147, Bgm150 = 3149, Bgm153 = 3152,
           Bgm154, Bgm156 = 3155, Bgm158 = 3157, Bgm200 = 3199, Bgm268 = 3267, Bgm269, Bgm270, Bgm273 = 3272, Bgm274,
           Bgm278 = 3277,
           SongAfterTheRain = 4000, SongNeonTape, SongLastTrain, SongRedSignal, SongTwoShadows, SongUnderpass = 4006,
           SongVermilion = 4008, SongNightShift = 4012, SongTealLight, SongStreetCorner, SongRooftop = 4016,
           SongFirstBlow = 4018, SongBrokenUmbrella, SongPaperCrown, SongSirens = 4024, SongGoldenHour, SongSidewalk,
           SongHomeward, SongOneMoreRound)

NAMED_ENUM(SEType,
           None = 0,
           SeOk = 100, SeNg, SeDialogOpen, SeDialogClose, SeCmEvtPos, SeCmEvtNeg, SeCmEvtRelease, SeCmRecover,
           SeCmSfCrncyInc, SeCmHdCrncyInc, SeCmText, SeCmSet, SeOkStrong, SeNgStrong, SeAny01, SeAny02, SeAny03, SeCmSwipe,
           SeAny04, SeAny05,
           SeTitleLogo = 200, SeTapLogin,
           JgBattleClear = 1000, JgBattleRetire, SeBattleSwing, SeBattleWeaponAttack, SeBattleAttackWeak,
           SeBattleAttackStrong, SeBattleThrow, SeBattleSlashingAttack, SeGimicMetal, SeBattleDestroyGimmick, SeBattleJump,
           SeBattleLanding, SeBattleDown, SeBattleSkillCharge, SeBattleSkillUsePossible, SeBattleSkillButtonStart,
           SeBattleSkillCutIn, SeBattleSkillMotion, SeBattleChainButtonStart, SeBattleSpecialChainCutIn,
           SeLimitedChainMotion, SeTribefinishActivate, SeTribefinish, SeTribefinishCutin, SeBattleCharacterChange,
           SeBattleStart, SeBattleWarning, SeBattleBossintro, SeBattleBuff, SeBattleDebuff, SeBattleExplosion, SeBattleBurn,
           SeBattleElectricshock, SeBattleBleeding, SeBattleSlashingAttack2, SeBattleIceGrow, SeBattleIceBreak,
           SeBattleCarFall, SeBattleCarImpact, SeBattleCarSlide, SeBattleShppingcartSlide, SeBattleShppingcartImpact,
           SeBattleRun, SeBattleInput, SeBattleInactive, SeBattleHeal, SeBattleSlashingAttack3, SeBattleGrab,
           SeBattleAttackSlice, SeBattleAttackSlice2, SeBattleExplosionHit, SeBattleShockwave,
           SeGchExciteS = 2000, SeGchExciteM, SeGchExciteL, SeGchCutin, SeGchFixedS, SeGchFixedM, SeGchFixedL, SeShopBuy,
           SeAgtSet, SeAgtRemove, SeAgtFurniture, SeAgtTap, SePvpBattle, SePvpRoulette, SePvpRouletteOne, SeBattleSkip,
           JgPvpWin, JgPvpLose, SeGchIntro, SeCondensing,
           SeAdvHit = 3000, SeAdvGlass, SeAdvFence, SeAdvDrumcan, SeAdvPunch, SeAdvMobileVib, SeAdvSteelpipe, SeAdvBody,
           SeAdvCloth, SeAdvPunch2, SeAdvCheers, SeAdvMobileRing, SeAdvDoorBell, SeAdvDrumcan2, SeAdvSteelpipe2,
           SeAdvMobileRing2, SeAdvPlabag, SeAdvDoorBell2, SeAdvBike, SeAdvPunch3, SeAdvGunfire, SeAdvChair, SeAdvTire,
           SeAdvGlassD, SeAdvCargo, SeAdvKick, SeAdvCurtain, SeAdvMagazine, SeAdvMatch, SeAdvCar, SeAdvGlass2, SeAdvDarts,
           SeAdvPan, SeAdvSlap, SeAdvBatting, SeAdvShoes, SeAdvDoorOp, SeAdvDesk, SeAdvDown, SeAdvTable, SeAdvCarwindow,
           SeAdvFootstep, SeAdvStones, SeAdvCracker, SeAdvCamera, SeAdvAnyImpact01, SeAdvAnyImpact02, SeAdvAnyImpact03,
           SeAdvWoodBreak, SeAdvStickMove, SeAdvStickTouch, SeAdvStickAttack01, SeAdvStickAttack02, SeAdvAnyPunch01,
           SeAdvAnyPunch02, SeAdvAnyPunch03, SeAdvAnyPunch04, SeAdvAnyKick01, SeAdvAnyKick02, SeAdvAnyCloth01,
           SeAdvAnyCloth02, SeAdvAnyCloth03)

NAMED_ENUM(VoiceSuffix, None, Common)
// clang-format on

std::string GetLabel(BGMType type);  // "bgm_home"
// An underscore goes before each capital except the first, and everything becomes lower case.
// Numbers depend on the name: if it contains a 0, the number is set apart, so SeAny01 gives
// "se_any_01"; otherwise it stays attached, so SeAdvGlass2 gives "se_adv_glass2". A few members
// listed in the implementation are set apart without a 0: SeAdvPunch2 gives "se_adv_punch_2". A
// new member that ends in a number must fit one of these cases, or its label won't match the cue.
// `None` gives an empty string.
std::string GetLabel(SEType type);   // "se_dialog_open"
// Unlike the other two, this is no complete cue name but an ending, which VoicePlayer::Play()
// appends to the character's voice name. `Common` gives "_common" and `None` an empty string, so
// that the cue then has the same name as its sheet. The underscore is part of the result; callers
// add no separator.
std::string GetLabel(VoiceSuffix suffix);

}  // namespace Velnor
