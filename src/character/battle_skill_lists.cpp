/*
 * Drives two screens: one to pick a person by team, and one with the skills that the player has
 * for that person. The first counts owned and learnable skills per person, sums them per team, and
 * passes the tapped PersonId on as scene arguments. The second reads them on entry and sends both
 * the first selection and later taps through Select, which redraws the rows, the panel and the
 * upgrade button together. The chosen skill lives in the arguments, so the same value restores the
 * screen and is handed to the upgrade screen.
 */
#include "character/battle_skill_info.h"
#include "character/person_grid.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/battle_skill_data_store.h"
#include "datastore/character_masters.h"
#include "framework/infinite_scroll_view.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/roster.h"
#include "ui/overlay_text.h"
#include "ui/skill_icon_view.h"

namespace Velnor {

using Model::GetDataStore;
using Model::Skill::BattleSkillDataStore;

// Arguments of the skill list of a person. All variants of the person share their skills.
struct BattleSkillListArguments {
  int PersonId = 0;
  UserSkillId Skill{};  // selected; default: the first
};

// ---------------------------------------------------------------- character list

static PersonMap PersonsWithSkills() {
  PersonMap persons;
  for (auto& row : MasterDataManager::Get<MasterData::Persons>()) {
    const auto learnable = CharactersExtensions::GetUsableSkillIdFromPersonId(row.Id);
    auto person = std::make_shared<GalleryCharacterIconData>();
    person->PersonId = row.Id;
    person->ImagePath = row.Image;
    person->CharaName = row.Name;
    // One entry is added per variant, so a team can occur twice in the list. TeamsOf tests
    // membership and doesn't count entries, so such a person still adds to the team once.
    for (const int characterId : CharactersExtensions::GetCharacterIdsFromPersonId(row.Id))
      person->TeamIdList.push_back(MasterDataManager::Get<MasterData::Characters>().ListByKey(characterId)->TeamId);
    person->TotalNum = ToInt(learnable.size());
    // Counts owned skills that are also learnable: with learnable ids 1, 2, 3 and owned ids 2, 3,
    // 9 the icon gets 2 of 3.
    person->PossessionNum = ToInt(std::ranges::count_if(GetDataStore<BattleSkillDataStore>().GetListFromPersonId(row.Id), [&](auto& skill) {
      return std::ranges::count(learnable, skill->BattleSkillId);
    }));
    // Persons without a learnable skill are left out. Those with none owned yet stay in, and the
    // presenter's refusal handles a tap on them.
    if (person->TotalNum) persons[row.Id] = person;
  }
  return persons;
}

// Adds up the persons in each team, so one who has variants in two teams counts in both. Persons
// with 1 of 3 and 2 of 4 give 3 of 7.
static TeamMap TeamsOf(const PersonMap& persons) {
  TeamMap teams;
  for (auto& row : MasterDataManager::Get<MasterData::Teams>()) {
    TeamScrollItemData team{.TeamId = row.Id, .TeamName = row.Name, .IconName = row.IconName};
    for (auto& [id, person] : persons) {
      if (!std::ranges::count(person->TeamIdList, row.Id)) continue;
      team.NowCount += person->PossessionNum;
      team.MaxCount += person->TotalNum;
    }
    if (team.MaxCount && !row.IsVuvoOnly) teams[row.Id] = std::make_shared<TeamScrollItemData>(team);
  }
  return teams;
}

class BattleSkillCharacterListPresenter : public ScreenPresenter {
 public:
  Ref<TeamPersonsView> view;
  LAYOUT_OF(ScreenPresenter, BattleSkillCharacterListPresenter, view);

  Task<> Enter() override {
    const auto all = PersonsWithSkills();
    view->Show(all, TeamsOf(all));
    co_return;
  }

 protected:
  void Initialize() override {
    view->persons.refusals = {{[](const GalleryCharacterIconData& person) { return person.PossessionNum == 0; }, nullptr,
                               "BATTLE_SKILL_LIST_CHARACTER_UNSELECTABLE_MESSAGE"}};
    view->characterGrid->OnClick().Subscribe([this](auto& person) {
      if (const auto* refusal = view->persons.FindRefusal(*person)) OverLayText::Show(Text(refusal->UnselectableMessage));
      else GameManager::ChangeScene(SceneName::BattleSkillList, BattleSkillListArguments{person->PersonId});
    }).AddTo(*this);
  }
};

class BattleSkillCharacterListScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, BattleSkillCharacterListScene);
};

// ---------------------------------------------------------------- skill list

struct BattleSkillScrollListItemData {
  std::shared_ptr<const BattleSkillData> Skill;
  bool IsSelected = false, IsNew = false;
};

class BattleSkillScrollListItemView : public TypedViewBase<BattleSkillScrollListItemData> {
 public:
  Ref<SkillIconView> icon;
  Ref<Label> levelText, nameText;
  Ref<Object> selectedFrame, newIcon;
  LAYOUT_OF(ViewBase, BattleSkillScrollListItemView, icon, levelText, nameText, selectedFrame, newIcon);

  void Refresh(const BattleSkillScrollListItemData& next) override {
    // Kept because Shown() is read later, when the row is tapped.
    data = next;
    object->name = std::to_string(data.Skill->BattleSkillId);
    icon->SetIcon(data.Skill->IconName);
    nameText->text = data.Skill->Name;
    levelText->text = data.Skill->IsMaxLevel() ? TextManager::Format("COMMON_LEVEL_VALUE", Text("BATTLE_SKILL_LIST_LV_MAX"))
                                               : TextManager::Format("COMMON_LEVEL_VALUE", data.Skill->Level);
    selectedFrame->SetActive(data.IsSelected);
    newIcon->SetActive(data.IsNew);
  }
  const BattleSkillData& Shown() const { return *data.Skill; }

 private:
  BattleSkillScrollListItemData data;
};

class BattleSkillListPresenter : public ScreenPresenter {
 public:
  Ref<BattleSkillInfoView> skillInfo;
  Ref<InfiniteScrollView> skills;
  Ref<VelnorButton> reinforceButton;
  LAYOUT_OF(ScreenPresenter, BattleSkillListPresenter, skillInfo, skills, reinforceButton);

  Task<> Enter() override {
    arguments = GameManager::GetArguments<BattleSkillListArguments>().value_or(BattleSkillListArguments());
    const auto all = All();
    // A person without owned skills has nothing to select, and Select needs an existing skill.
    if (all.empty()) GameManager::ChangeScene(SceneName::BattleSkillCharacterList);
    else Select(arguments.Skill == UserSkillId() ? all[0]->Id : arguments.Skill);
    co_return;
  }

 protected:
  void Initialize() override {
    // Select takes the id by value, which matters here: it refreshes the rows while this row's
    // data is the source of the id.
    skills->OnClickItem<BattleSkillScrollListItemView>([this](auto& row) { Select(row.Shown().Id); });
    reinforceButton->OnClick().Subscribe([this] {
      // A grayed button still reports taps, so the state is checked here and a reason is shown
      // instead.
      if (!reinforceButton->IsGrayout())
        return GameManager::ChangeScene(SceneName::BattleSkillReinforce, BattleSkillReinforceArguments{arguments.Skill});
      // With a maximum-level skill and no material, hasMaterial is false and the missing material
      // is the reason shown.
      OverLayText::Show(Text(hasMaterial ? "BATTLE_SKILL_REINFORCE_ERROR_EXP_MAX" : "BATTLE_SKILL_REINFORCE_UNSELECTABLE_MESSAGE"));
    }).AddTo(*this);
  }

 private:
  std::vector<std::shared_ptr<BattleSkillData>> All() const {
    auto all = GetDataStore<BattleSkillDataStore>().GetListFromPersonId(arguments.PersonId);
    // Sorting fixes the order, so the default selection is the skill with the lowest
    // BattleSkillId.
    std::ranges::sort(all, {}, [](auto& skill) { return skill->BattleSkillId; });
    return all;
  }
  void Select(UserSkillId id) {
    auto& store = GetDataStore<BattleSkillDataStore>();
    arguments.Skill = id;
    GameManager::KeepArguments(arguments);  // keeps the selection for when the player returns
    // Cleared before the rows are built, so the selected row loses its mark at once while other
    // new skills keep theirs.
    if (store.IsNewSkill(id)) store.RemoveNewSkillIds(id);
    std::vector<BattleSkillScrollListItemData> rows;
    for (auto& skill : All()) rows.push_back({skill, skill->Id == id, store.IsNewSkill(skill->Id)});
    skills->Refresh(std::move(rows));
    const auto& skill = *store.Get(id);
    skillInfo->SetData(skill);
    hasMaterial = HasSkillMaterial(skill.PersonId, skill.BattleSkillId);
    reinforceButton->SetGrayout(skill.IsMaxLevel() || !hasMaterial);
  }
  BattleSkillListArguments arguments;
  bool hasMaterial = false;
};

class BattleSkillListScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, BattleSkillListScene);
};

}  // namespace Velnor
