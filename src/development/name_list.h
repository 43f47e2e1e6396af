#pragma once
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "framework/infinite_scroll_view.h"

namespace Velnor::Development {

using namespace Engine;
using namespace Orsik;

struct NameRow {
  std::string Name;
  bool IsChosen = false;
};
class NameRowView : public TypedViewBase<NameRow> {
 public:
  Ref<Label> caption;
  Ref<Object> chosen;
  LAYOUT_OF(ViewBase, NameRowView, caption, chosen);
  void Refresh(const NameRow& row) override {
    TypedViewBase::Refresh(row);
    object->name = caption->text = row.Name;  // test scripts find a row by its object's name
    chosen->SetActive(row.IsChosen);
  }
};

// List of names with a selection. Must be added to an object with an InfiniteScrollView.
class NameList : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, NameList);
  const Observable<std::string>& Chosen() const { return chosen; }

  void Show(std::vector<std::string> next) {  // selects the first name, if the selected one isn't in the list
    if (names.empty())                        // first call
      object->Get<InfiniteScrollView>()->OnClickItem<NameRowView>([this](auto& row) { Choose(row.caption->text); });
    names = std::move(next);
    if (!std::ranges::count(names, *chosen)) chosen.Set(names.empty() ? "" : names[0]);
    Draw();
  }
  void Choose(std::string name) {
    chosen.Set(std::move(name));
    Draw();
  }

 private:
  void Draw() {
    std::vector<NameRow> rows;
    for (auto& name : names) rows.push_back({name, name == *chosen});
    object->Get<InfiniteScrollView>()->Refresh(std::move(rows));
  }
  std::vector<std::string> names;
  Observable<std::string> chosen{this};
};

}  // namespace Velnor::Development
