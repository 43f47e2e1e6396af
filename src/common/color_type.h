/*
 * Names the colors of the interface and converts them to a color object or to a tag around a text.
 * The order of the names matters: values count up from CommonText = 1000 and select the entry of a
 * color table. A name inserted in the middle shifts all later values, so its color must be
 * inserted at the same place in the table.
 */
#pragma once
#include <string>

#include "engine/base/math.h"
#include "engine/base/named_enum.h"

namespace Velnor {

// Named colors of the user interface.
NAMED_ENUM(ColorType,
            Non = 0, CommonWhiteText = 1, CommonText = 1000, Link, Positive, Negative, TabSelected, TabUnselect,
            TabSelectedTriangle, TabUnselectTriangle, SkillAreaPlayer, SkillAreaEnemy, PlayerHpGauge, EnemyHpGauge,
            BossHpGauge, DefaultHpGaugeBase, DeadHpGaugeBase, NumEnough, NumNotEnough, DeckEditFrameHighLight,
            DeckEditFrameDefault, MultiEditButtonNegative, MultiEditButtonActive, LIMITED, Warning, Shorten, Bold, Consume,
            Increase, Decrease, DamageTop, DamageBottom, CriticalTop, CriticalBottom, WeakTop, WeakBottom, RegistTop,
            RegistBottom, HealTop, HealBottom, BattlePower, DailyQuestRed, DailyQuestYellow, DailyQuestBlue, DailyQuestGreen,
            ShopTabSelect, ShopTabNotSelect, TribeColorGold, TribeColorRed, ProfileCharacterTintWhite, ProfileEmblemTintBlack,
            VuvoInteriorSelectGrayout, SkillChangeDialogRed, SkillChangeDialogWhite, GachaRateDialogDarkGray,
            GachaRateDialogGray, PvpBoostStillEffect, PvpBoostStillEffectNone)

Engine::Color GetColor(ColorType type);  // for a type without a color: logs an error, returns black
// The text is put between the tags unchanged. A type without a color is logged here, too, and
// gives a black tag.
std::string AddColorTag(const std::string& text, ColorType type);

}  // namespace Velnor
