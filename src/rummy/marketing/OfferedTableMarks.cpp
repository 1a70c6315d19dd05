/*
 * Puts medals, collectibles, rewards, contest hats and the booster timer onto offered tables.
 * Attach hides the samples, creates the views and records each mark and reward with the index of
 * its table and the nodes that depend on it. Update then goes through these records and shows or
 * hides the nodes; it runs once at the end of Attach and again on TableMarks::Changed. Hats and
 * the timer are only announced by events, and whoever listens fills their places.
 */
#include "rummy/marketing/OfferedTableMarks.h"

#include "cardGames/lobby/TableMarkViews.h"
#include "common/base/FindDeepChild.h"
#include "common/marketing/IMSController.h"
#include "rummy/lobby/rooms/WorldViewManager.h"

namespace rummy {

REGISTER_COMPONENT(OfferedTableMarks)

namespace {

using Nodes = std::vector<Ref<SceneObject>>;

// Layouts may lack some of the companion nodes; the null returned for them is skipped by Show.
Ref<SceneObject> At(const Nodes& nodes, size_t index)
{
    return index < nodes.size() ? nodes[index] : nullptr;
}

// Removes the samples that the content's designer left in the place.
const Ref<SceneObject>& Emptied(const Ref<SceneObject>& place)
{
    for (const auto& child : place->Children())
        child->Destroy();
    return place;
}

void Show(const Ref<SceneObject>& node, bool isShown)
{
    if (node)
        node->SetActive(isShown);
}

// The feature is kept on the view because Update uses it to look up the mark's data for the table.
Ref<MultimetaRewardViewItem> MakeMark(std::string_view view, const Ref<SceneObject>& place,
                                      const MetaType& feature)
{
    const auto mark = Template::Make<MultimetaRewardViewItem>(view, place);
    mark->Object()->SetName(feature);
    mark->Object()->SetAnchors({0.5F, 0.5F}, {0.5F, 0.5F});
    mark->feature = feature;
    return mark;
}

}

void OfferedTableMarks::Attach(const Ref<SceneObject>& content, OfferedTables tables,
                               std::string_view templateId)
{
    for (const auto* sample : {"QuestBoostPlaceholder_V1", "QuestBoostBG", "DummyCollectibles"})
        for (const auto& node : FindDeepChildren(content, sample))
            Show(node, false);

    const auto marks = content->Add<OfferedTableMarks>();
    marks->m_tables = std::move(tables);
    // A feature goes to the shared icon rows only if the content has no place of its own for it.
    for (const auto& [feature, look] : TableMarks::DrawnWith(TableMarks::medal))
        if (!marks->AddMedals(look.placeInOffers, feature))
            marks->AddToIconRows(feature);
    if (templateId != IMSController::imsQuestOpenTableTemplate) {
        // The quest template has one place per table, other layouts two.
        marks->AddCollectibles(templateId == IMSController::imsQuestTemplate ? 1 : 2);
        marks->AddRewards();
    }
    marks->PlaceBoosterTimer();
    const Nodes hats = FindDeepChildren(content, "Contest_Hat");
    for (size_t i = 0; i < std::min(hats.size(), marks->m_tables.size()); ++i)
        ContestHatPlaced.Raise(Emptied(hats[i]), marks->m_tables[i]);

    // All marks are recorded by now, so the first Update covers every one of them.
    TableMarks::Changed.Add(marks.Get(), &OfferedTableMarks::Update);
    marks->Update();
}

// Returns whether the layout has such places, not whether each table got one. With one place and
// three tables it is still true, and the other two tables get no medal for this feature.
bool OfferedTableMarks::AddMedals(std::string_view placeName, const MetaType& feature)
{
    if (placeName.empty())
        return false;
    const Nodes places = FindDeepChildren(Object(), placeName);
    for (size_t i = 0; i < std::min(places.size(), m_tables.size()); ++i)
        m_marks.push_back({i, MakeMark(TableMarks::medal, Emptied(places[i]), feature), places[i]});
    return !places.empty();
}

void OfferedTableMarks::AddToIconRows(const MetaType& feature)
{
    // A row is shared by several features, so it is neither emptied nor recorded as a mark's own
    // place; otherwise one hidden medal would take the others with it.
    const Nodes rows = FindDeepChildren(Object(), "Icons_Holder");
    for (size_t i = 0; i < std::min(rows.size(), m_tables.size()); ++i) {
        rows[i]->SetActive(true);
        m_marks.push_back({i, MakeMark(TableMarks::medal, rows[i], feature)});
    }
}

// The usual layout has a place in each of a table's two looks, with and without rewards.
void OfferedTableMarks::AddCollectibles(size_t placesPerTable)
{
    const Nodes places = FindDeepChildren(Object(), "CollectiblesPlaceholder");
    // The logo is what shows in place of the mark. With one place per table there are no logos,
    // and At gives null.
    const Nodes logos = placesPerTable > 1 ? FindDeepChildren(Object(), "StarLogo") : Nodes();
    for (size_t i = 0; i < std::min(places.size(), placesPerTable * m_tables.size()); ++i) {
        const auto mark = MakeMark("marketing/PacksMark", Emptied(places[i]), "Collectibles");
        // The division maps places to tables: with two per table, places 0 and 1 belong to table
        // 0, and places 2 and 3 to table 1.
        m_marks.push_back({i / placesPerTable, mark, places[i], At(logos, i)});
    }
}

void OfferedTableMarks::AddRewards()
{
    // The older name is searched only when no "QuestBoostPlaceholder_V2" exists; the two are never
    // mixed.
    Nodes places = FindDeepChildren(Object(), "QuestBoostPlaceholder_V2");
    if (places.empty())
        places = FindDeepChildren(Object(), "QuestBoostPlaceholder");
    const Nodes with = FindDeepChildren(Object(), "QuestBoostPanel");
    const Nodes without = FindDeepChildren(Object(), "NoQuestBoostPanel");
    for (size_t i = 0; i < std::min(places.size(), m_tables.size()); ++i) {
        places[i]->SetActive(true);
        const auto view =
            WorldViewManager::Instance()->multimetaRewardView->Make<MultimetaRewardView>(Emptied(places[i]));
        // The panels are matched by the same position as the place, and Update shows one or the
        // other.
        m_rewards.push_back({i, view, At(with, i), At(without, i)});
    }
}

void OfferedTableMarks::PlaceBoosterTimer()
{
    // Only one timer is placed for the whole content, not one per table.
    if (const auto place = FindDeepChild(Object(), "BoosterTimerPlaceholder")) {
        SetDeepActive(place, "BoosterTimerDummy", false);
        BoosterTimerPlaced.Raise(place);
    }
}

// A place may lie inside another one that was emptied, so a view may be gone.
void OfferedTableMarks::Update()
{
    for (const Mark& mark : m_marks) {
        // A view that is gone counts as not shown, so its alternative node still appears.
        const bool isShown =
            mark.view && mark.view->UpdateDisplay(TableMarks::Of(mark.view->feature, *m_tables[mark.table]));
        Show(mark.ownPlace, isShown);
        Show(mark.otherwise, !isShown);
    }
    for (const Rewards& rewards : m_rewards) {
        // The call both refreshes the reward view and tells whether it has something to show, so
        // it must run on each update.
        const bool isShown = rewards.view && rewards.view->UpdateMultiMetaData(*m_tables[rewards.table]);
        Show(rewards.with, isShown);
        Show(rewards.without, !isShown);
    }
}

}
