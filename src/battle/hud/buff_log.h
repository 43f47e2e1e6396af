#pragma once
#include <map>

#include "battle/rules/buffs.h"
#include "engine/text/label.h"
#include "engine/draw/canvas.h"

namespace Velnor::Battle::UI {

// Buffs of the player's character. A new buff is first shown as a line of text, then as an icon until it ends.
class BuffLogPresenter : public PresenterBase, public IBuffLogMessageHandler, public ICharacterChangedHandler {
 public:
  Ref<Object> line;
  Ref<Image> lineGround, lineIcon;
  Ref<Label> lineText;
  std::vector<Ref<Image>> icons;
  LAYOUT_OF(PresenterBase, BuffLogPresenter, line, lineGround, lineIcon, lineText, icons);

  void Add(const BuffPointer& buff) override;
  void Remove(const BuffPointer& buff) override;
  void OnChangedCharacter(CharacterPresenter& presenter) override;
  void SetBuffList(const std::vector<BuffPointer>& buffs);  // after a substitution
  const std::vector<BuffPointer>& Row() const { return row; }
  void OnFrame() override;

 protected:
  void Initialize() override;

 private:
  Task<> ShowLines();
  static float TimeLeft(const BuffEffect& buff);
  std::vector<BuffPointer> waiting, row;  // waiting: to be shown as text; row: shown as icons, newest first
  BuffPointer shownBuff;                     // its text line is visible
  Vec3 first;                                // position of the first icon
  std::map<const BuffEffect*, Vec2> places;  // current offsets of the icons, which slide when the row changes
  Task<> showingLines;
};

// Inserts the absolute value into a text such as "攻撃力{0}アップ". If isRate, the value is in hundredths: 1550 becomes 15.5.
std::string ToMessage(const std::string& format, bool isRate, int value);

}  // namespace Velnor::Battle::UI
