/*
 * Turns the entries of a marketing zone into tables and writes them into a downloaded layout.
 * FillOfferedTables parses each entry, fills its item and wires its button in one step, then hides
 * the items left over. Passes over the whole content follow for logos, vouchers and marks; they
 * pair nodes with tables by position and so need the finished list. Layouts below version 2 also
 * get stake and goal in such a pass, later ones item by item. OfferedVouchers stays on the content
 * and rebuilds its badges when vouchers change.
 */
#include "rummy/marketing/OfferedTable.h"

#include "common/base/FindDeepChild.h"
#include "common/base/OrLeaveOut.h"
#include "common/marketing/IMSController.h"
#include "common/store/VoucherView.h"
#include "foundation/Wording.h"
#include "rummy/lobby/rooms/OpenTableView.h"
#include "rummy/marketing/OfferedTableMarks.h"
#include "rummy/marketing/RummyIMSInjectorFactory.h"
#include "rummy/models/RummyModelParser.h"
#include "rummy/models/TableTexts.h"
#include "rummy/store/RummyVoucherController.h"

namespace rummy {

REGISTER_COMPONENT(OfferedVouchers)

namespace {

constexpr int targetDisplays = 4;
constexpr float firstVersionWithPanels = 2;

std::string CoinsText(int64_t amount)
{
    return wording::ShortCoins(amount);
}

// An index past the last label does nothing, so a layout may have fewer labels than the code can
// fill.
void SetLabel(const Ref<SceneObject>& node, size_t index, const std::string& text)
{
    if (const auto labels = node->GetAllBelow<ui::LabelBase>(true); index < labels.size())
        labels[index]->SetText(text);
}

// Visits the nodes of a name together with their tables.
void ForEachTable(const Ref<SceneObject>& content, std::string_view name, const OfferedTables& tables,
                  const std::function<void(const Ref<SceneObject>&, const RummySitAndGoMatch&)>& visit)
{
    // Stops at the shorter list: with five nodes and three tables, the last two nodes stay as they
    // are.
    const auto nodes = FindDeepChildren(content, name);
    for (size_t i = 0; i < std::min(nodes.size(), tables.size()); ++i)
        visit(nodes[i], *tables[i]);
}

// "Target_Points" has four children, of which one is shown: a goal, a goal and a multiplier, neither, and a
// multiplier alone.
void FillTarget(const Ref<SceneObject>& displays, const RummySitAndGoMatch& table)
{
    // A target of 1 and the Turbo sub-variant both count as having no goal to show.
    const bool hasTarget = table.target != 1 && table.subVariant != SubVariant::Turbo;
    // The goal decides between the pairs 0/1 and 2/3, the stars within the pair. A target of 100
    // with stars gives 0 + 1 = 1; a Turbo table without stars gives 2 + 0 = 2.
    const int chosen = (hasTarget ? 0 : 2) + (table.IsStarsMatch() ? 1 : 0);
    for (int i = 0; i < std::min(targetDisplays, displays->ChildCount()); ++i)
        displays->Child(i)->SetActive(i == chosen);
    // The loop has then hidden the children it visited, and there is none to write to.
    if (chosen >= displays->ChildCount())
        return;
    if (hasTarget)
        SetLabel(displays->Child(chosen), 0, GoalText(table));
    if (table.IsStarsMatch())
        SetLabel(displays->Child(chosen), 1, wording::Times(table.MaxMultiplier()));
}

// Serves both kinds of layout. Stars take precedence: a stars match hides the node even when it
// has a factor.
void FillCoinsForPoints(const Ref<SceneObject>& panel, const RummySitAndGoMatch& table)
{
    SetDeepActive(panel, "C4P", table.coins4PointsFactor != 0 && !table.IsStarsMatch());
    SetDeepText(panel, {"C4PFactor"}, CoinsText(table.coins4PointsFactor));
}

void FillTablePanel(const Ref<SceneObject>& panel, const RummySitAndGoMatch& table)
{
    SetDeepText(panel, {"BetAmount"}, CoinsText(table.buyIn));
    if (const auto displays = FindDeepChild(panel, "Target_Points"))
        FillTarget(displays, table);
    FillCoinsForPoints(panel, table);
    // An empty text means that there is no risk to show, and hides the whole node.
    const std::string risk = RiskText(table);
    SetDeepActive(panel, "Risk", !risk.empty());
    SetDeepText(panel, {"RiskText"}, risk);
}

// Old layouts get only the coins for points here; FillFlatTables adds their stake and goal later.
void FillItem(const Ref<SceneObject>& item, const RummySitAndGoMatch& table, float version, bool isForQuest)
{
    if (version < firstVersionWithPanels)
        return FillCoinsForPoints(item, table);
    FillTablePanel(item, table);
    // Must stay the same condition as for "C4P" in FillCoinsForPoints, or the stake display and
    // the factor would contradict each other.
    const bool paysForPoints = !table.IsStarsMatch() && table.coins4PointsFactor != 0;
    if (isForQuest)
        SetDeepActive(item, "Bet_C4P", paysForPoints);
    // In a quest layout exactly one of "Bet" and "Bet_C4P" is switched on. Elsewhere "Bet" is only
    // ever switched on; for a table that pays for points it stays as the layout has it.
    if (isForQuest || !paysForPoints)
        SetDeepActive(item, "Bet", !paysForPoints);
}

// A small tile of the lobby takes the item's place.
void ReplaceByTile(const Ref<SceneObject>& item, const std::shared_ptr<RummySitAndGoMatch>& table, int entry,
                   const WirePlayButton& play)
{
    // The tile becomes a sibling of the item with the same anchors and position, so it appears in
    // the item's spot.
    const auto tile = Template::Make<OpenTableView>("lobby/rooms/OpenTable", item->Parent());
    tile->Object()->SetAnchors(item->AnchorMin(), item->AnchorMax());
    tile->Object()->SetAnchoredPosition(item->AnchoredPosition());
    tile->Setup(table, entry, {});
    // The button is looked up inside the new tile, since this path does not use the layout's
    // "Button_n".
    play(FindDeepChild(tile->Object(), "Play"), entry);
    item->SetActive(false);
}

// For the old layout without panels.
void FillFlatTables(const Ref<SceneObject>& content, const OfferedTables& tables)
{
    ForEachTable(content, "BetAmount", tables,
                 [](const auto& node, const auto& table) { SetLabel(node, 0, CoinsText(table.buyIn)); });
    ForEachTable(content, "TargetPoints", tables,
                 [](const auto& node, const auto& table) { SetLabel(node, 0, GoalText(table)); });
}

// A label "DummyVarient" gets the game's name, and an image the variant's logo.
void FillTableLogos(const Ref<SceneObject>& content, const OfferedTables& tables)
{
    const auto factory = RummyIMSInjectorFactory::Instance();
    ForEachTable(
        content, "DummyVarient", tables, [&](const Ref<SceneObject>& node, const RummySitAndGoMatch& table) {
            // The key joins the names of variant and sub-variant without a separator, and the keys
            // of dictLogos must be built the same way.
            const auto logo =
                factory->dictLogos.find(engine::NameOf(table.variant) + engine::NameOf(table.subVariant));
            // An image without a matching logo falls through to the label test, so a missing logo
            // leaves the sprite as it was.
            if (const auto image = node->Get<ui::Image>(); image && logo != factory->dictLogos.end()) {
                image->SetSprite(logo->second);
                image->SetNativeSize();
            } else if (const auto label = node->Get<ui::LabelBase>()) {
                label->SetText(GameTitle(table));
            }
        });
    // These images all get the first logo, whichever table they belong to.
    for (const auto& node : FindDeepChildren(content, "GameTypeDummy"))
        if (const auto image = node->Get<ui::Image>())
            image->SetSprite(factory->gameLogosOnVariantTables.at(0));
}

}

// A table takes the next free item, whose number differs from its entry's after an unreadable entry.
void FillOfferedTables(const Ref<SceneObject>& root, const IMSInteractionZone& zone, float version,
                       bool isForQuest, const WirePlayButton& play)
{
    // One bundle may serve several games.
    SetDeepActive(root, "OT_Spades", false);
    // The result tells whether the node exists. If it does, the search is limited to it, so that
    // equal names in another game's part are not filled; if not, the root itself is the content.
    const bool isForSeveralGames = SetDeepActive(root, "OT_Rummy", true);
    const auto content = isForSeveralGames ? FindDeepChild(root, "OT_Rummy") : root;
    OfferedTables tables;
    const auto& entries = zone.dynamicContent.content;
    for (size_t entry = 0; entry < entries.size(); ++entry) {
        OrLeaveOut("table offer", [&] {
            // Parsing comes before push_back returns a new size, so an entry that fails to parse
            // takes no item. If entry 1 of 0 to 2 is unreadable, entry 2 fills "Item_2" and
            // "Button_2", while `play` still gets 2, its place in the zone.
            tables.push_back(RummyModelParser::ParseRummyMatch(entries[entry]));
            const auto item = FindDeepChild(content, Format("Item_{0}", tables.size()));
            // Only this template swaps items for lobby tiles. The return ends the work on this
            // entry, not the loop.
            if (item && zone.templateId == IMSController::imsQuestOpenTableTemplate)
                return ReplaceByTile(item, tables.back(), int(entry), play);
            FillItem(item, *tables.back(), version, isForQuest);
            play(FindDeepChild(content, Format("Button_{0}", tables.size())), int(entry));
        });
    }
    // Items count from 1, so after three tables hiding starts at "Item_4". It ends at the first
    // number that is not found, so the layout's numbering must have no gaps.
    size_t unused = tables.size() + 1;
    while (SetDeepActive(content, Format("Item_{0}", unused), false))
        ++unused;

    if (version < firstVersionWithPanels)
        FillFlatTables(content, tables);
    FillTableLogos(content, tables);
    // Each component keeps its own copy of the list, but the tables in it are shared.
    OfferedVouchers::Attach(content, tables);
    OfferedTableMarks::Attach(content, tables, zone.templateId);
}

// --- vouchers

void OfferedVouchers::Attach(const Ref<SceneObject>& content, OfferedTables tables)
{
    const auto controller = RummyVoucherController::Instance();
    const auto vouchers = content->Add<OfferedVouchers>();
    vouchers->m_tables = std::move(tables);
    // The small places are preferred. The large ones and their larger badge are used only if the
    // content has no small place at all.
    vouchers->m_places = FindDeepChildren(content, "VoucherPlaceholderSmall");
    vouchers->m_badge = controller->voucherMiniViewPrefab;
    if (vouchers->m_places.empty()) {
        vouchers->m_places = FindDeepChildren(content, "VoucherPlaceholder");
        vouchers->m_badge = controller->voucherViewPrefab;
    }
    for (const auto& sample : FindDeepChildren(content, "DummyVoucher"))
        sample->SetActive(false);
    // The event covers vouchers that arrive later; the direct call after it shows those already
    // there.
    controller->OnVouchersAdded.Add(vouchers.Get(), &OfferedVouchers::UpdateVouchers);
    vouchers->UpdateVouchers();
}

// Rebuilds all badges from scratch, so it can run any number of times. A place without a voucher
// group is hidden and gets no badge.
void OfferedVouchers::UpdateVouchers()
{
    // The list is emptied before the old badges are destroyed, so it holds only new ones
    // afterwards.
    for (const auto& badge : std::exchange(m_badges, {}))
        engine::Destroy(badge);
    for (size_t i = 0; i < std::min(m_places.size(), m_tables.size()); ++i) {
        const auto group = RummyVoucherController::Instance()->GetVouchersByRummyMatch(*m_tables[i]);
        // A group whose count is 0 hides its place but still gets a badge and a subscription
        // below, so the place can return when the group changes.
        m_places[i]->SetActive(group && group->Count() > 0);
        if (!group)
            continue;
        const auto badge = m_badge->Make<VoucherView>(m_places[i]);
        badge->SetData(group);
        m_badges.push_back(badge->Object());
        // Removing first keeps a single subscription per group. Otherwise each update would add
        // another, and one change would rebuild the badges several times.
        group->OnVoucherUpdate.Remove(this, &OfferedVouchers::UpdateVouchers);
        group->OnVoucherUpdate.Add(this, &OfferedVouchers::UpdateVouchers);
    }
}

}
