#pragma once
#include <map>

#include "battle/rules/buffs.h"
#include "engine/text/label.h"
#include "engine/draw/canvas.h"

namespace Velnor::Battle::UI {

// What works on the steered member: each effect is told in a line, then stays as an icon for as long as it lasts.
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
  void SetBuffList(const std::vector<BuffPointer>& buffs);  // of another member
  const std::vector<BuffPointer>& Row() const { return row; }
  void OnFrame() override;

 protected:
  void Initialize() override;

 private:
  Task<> ShowLines();
  static float TimeLeft(const BuffEffect& buff);
  std::vector<BuffPointer> waiting, row;  // the row's newest is the first
  BuffPointer told;
  Vec3 first;                                // where the row begins
  std::map<const BuffEffect*, Vec2> places;  // from there: icons slide when the row changes
  Task<> telling;
};

// "攻撃力{0}アップ" with 15.5 for 1550 hundredths; the text says whether it rises.
std::string ToMessage(const std::string& format, bool isRate, int value);

}  // namespace Velnor::Battle::UI
