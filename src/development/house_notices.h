#pragma once
#include "common/text_manager.h"
#include "dialog/common_dialog.h"

namespace Velnor::Vuvo2 {

// Notices of player housing as dialogs, as the sample HouseSample shows them. The game shows the same texts for a moment over the room.
struct NoticeDialog {
  const char *TitleKey, *MessageKey;
  Task<> Open() const { return CommonDialog::ShowNoticeDialog(Text(TitleKey), Text(MessageKey), {}, Velnor::Size::Small); }
};
inline constexpr NoticeDialog PlaceDuplicatedDialog{"VUVO_CONFIRM", "VUVO_PLACE_DUPLICATED"};
inline constexpr NoticeDialog PlaceLimitDialog{"VUVO_CONFIRM", "VUVO_PLACE_LIMIT"};
inline constexpr NoticeDialog ExtendLimitDialog{"VUVO_CONFIRM", "VUVO_EXTEND_LIMIT"};
inline constexpr NoticeDialog BuildErrorDialog{"VUVO_ERROR_TITLE", "VUVO_ERROR_BUILD_EXCEEDED"};

}  // namespace Velnor::Vuvo2
