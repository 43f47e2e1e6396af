#pragma once
#include "engine/draw/figure.h"
#include "engine/ui/button.h"

namespace Velnor::Development {

using namespace Engine;

// For looking at how people move and strike, on each of the stages: --scene BattleSample
class BattleSample : public Component {
 public:
  Ref<Object> fighters;
  Ref<Button> stageButton;
  LAYOUT(BattleSample, fighters, stageButton);

  void OnStart() override;

 private:
  Task<> ShowNextStage();
  Task<> Live(Ref<Figure> figure, std::vector<std::string> attacks);

  Ref<Object> stage;
  int shown = 0;
};

}  // namespace Velnor::Development
