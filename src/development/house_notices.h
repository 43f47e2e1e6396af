#pragma once
#include "common/text_manager.h"
#include "dialog/common_dialog.h"

namespace Velnor::Vuvo2 {

// Notices as dialogs, for the older dialogs of HouseSample. The game shows these texts for a moment over the room instead.
struct NoticeDialog {
  const char *TitleKey, *MessageKey;
  Task<> Open() const { return CommonDialog::ShowNoticeDialog(Text(TitleKey), Text(MessageKey), {}, Velnor::Size::Small); }
};
inline constexpr NoticeDialog PlaceDuplicatedDialog{"VUVO_CONFIRM", "VUVO_PLACE_DUPLICATED"};
inline constexpr NoticeDialog PlaceLimitDialog{"VUVO_CONFIRM", "VUVO_PLACE_LIMIT"};
inline constexpr NoticeDialog ExtendLimitDialog{"VUVO_CONFIRM", "VUVO_EXTEND_LIMIT"};
inline constexpr NoticeDialog BuildErrorDialog{"VUVO_ERROR_TITLE", "VUVO_ERROR_BUILD_EXCEEDED"};

}  // namespace Velnor::Vuvo2
