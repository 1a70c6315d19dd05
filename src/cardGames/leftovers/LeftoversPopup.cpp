/*
 * Lists the prizes of ended seasons in rows, claims them all with one request and lets the
 * credited goods fly out of the rows. Fill takes the entries from LeftoversController, Collect
 * hands the same list back to it, and OnClaimed divides what was credited among the rows. m_shown
 * and m_filled are filled together and share their indexes, which is how a prize finds its row.
 */
#include "cardGames/leftovers/LeftoversPopup.h"

#include "cardGames/leftovers/LeftoversController.h"
#include "cardGames/lobby/Feature.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/goods/GoodsListView.h"
#include "common/popups/PopupManager.h"
#include "engine/data/Collections.h"
#include "engine/ui/Theme.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(LeftoverRow, m_image, m_name, m_coins, m_goods)
REGISTER_COMPONENT(LeftoversPopup, m_title, m_text, m_row, m_collectButton, m_images, m_names, Collect)

namespace {

// The key in m_images and m_names for a feature that has no name there.
constexpr auto unknownOrigin = "other";
constexpr int mostCellsInARow = 5;

}

// --- a row

void LeftoverRow::Init(const SpritePointer& image, const std::string& name, const IMSGoodsList& goods)
{
    m_image->SetSprite(image);
    m_name->SetText(name);
    const int64_t coins = goods.AllCoins();
    m_coins->Object()->SetActive(coins > 0);
    m_coins->SetText(wording::Coins(coins));
    const int cells = goods.CountOfGoods();
    m_goods->SetActive(cells > 0);
    if (cells == 0)
        return;
    // Many cells are smaller, but none is left out: the player has to read of everything.
    const int rows = cells > mostCellsInARow ? 2 : 1;
    // A cell is as wide as the box is high. In a box of 500 x 100, 3 goods narrow it to 300, while
    // 7 leave it at 500.
    m_goods->SetWidth(std::min(m_goods->Size().x, float(cells) * m_goods->Size().y));
    // The division rounds up, so that an odd number fits: 7 goods in 2 rows need (7 + 1) / 2 = 4
    // columns, and 5 goods stay in one row of 5.
    GoodsListView::Make(m_goods)->InitGoodsListView(
        goods, {.columns = (cells + rows - 1) / rows, .rows = rows, .tooltip = true});
}

// --- the popup

void LeftoversPopup::Show(PopupManager* manager)
{
    Fill();
    PopupBase::Show(manager);
    CardGamesSoundsController::Instance()->playBonusReceived();
}

void LeftoversPopup::Fill()
{
    const auto controller = LeftoversController::Instance();
    // This has to be a copy: Claim removes these entries from the controller's list, but OnClaimed
    // still needs their goods.
    m_shown = controller->Entries();
    // Cleared along with the rows, since old references would shift the indexes against m_shown.
    m_filled.clear();
    ClearRows();
    for (const Leftover& entry : m_shown) {
        const auto row = m_row->Make(m_rows)->Get<LeftoverRow>();
        const std::string origin = m_names.contains(entry.feature) ? entry.feature : unknownOrigin;
        // A feature that describes itself supplies its own picture and title. The popup's maps
        // serve the rest.
        if (const auto feature = Feature::OfService(entry.feature))
            row->Init(ui::Theme::GetSprite(feature->About().image), feature->About().title, *entry.goods);
        else
            row->Init(engine::data::GetOrDefault(m_images, origin), m_names[origin], *entry.goods);
        m_filled.push_back(row);
    }
    FitHeight(int(m_shown.size()));
    m_title->SetText(controller->IsFromAbsence() ? "While you were away" : "Time is up");
    m_text->SetText(m_shown.size() == 1 ? "This prize was still yours:" : "These prizes were still yours:");
}

void LeftoversPopup::Collect()
{
    // The button, Back and closing all lead here. A disabled button means that a claim has been
    // sent, so a second press doesn't send another.
    if (!m_collectButton->IsInteractable() || IsClosing())
        return;
    m_collectButton->SetInteractable(false);
    m_collectButton->Need("Caption")->SetActive(false);
    m_collectButton->Need("Working")->SetActive(true);
    LeftoversController::Instance()->Claim(m_shown, {this, &LeftoversPopup::OnClaimed});
}

void LeftoversPopup::OnClaimed(const std::optional<BalanceHold>& credited)
{
    m_collectButton->Object()->SetActive(false);
    if (!credited) { // A message says why, and may lie over this.
        HideWhenInFront();
        return;
    }
    BalanceHold held = BalanceHold(*credited).TakeAll(); // Nothing is left for a popup that tells of it.
    // The popup may be gone before the last flight ends. A shared_ptr calls its deleter even for a
    // null pointer, so this runs when the last copy of the pointer below is released. Without
    // rows, that is at the end of this method.
    const auto close = engine::WhileAlive(this, [this] { HideWhenInFront(); });
    // The last row to be emptied releases it.
    const std::shared_ptr<const void> emptied(nullptr, [close](const void*) { close(); });
    for (size_t i = 0; i < m_shown.size(); ++i) {
        const GoodsPointer& goods = m_shown[i].goods;
        // The body is empty on purpose: the captured copy keeps the popup open for as long as the
        // flight holds this function.
        const auto release = [emptied] {};
        PrizeFlight::bonus.Fly(m_filled[i]->Need("Prize"),
                               held.Split(goods->AllCoins(), goods->AllGems(), goods), Unowned(release));
    }
}

}
