/*
 * Builds the row of mini jackpots from the model's list and plays what happens when gems land. The
 * row makes one view for each entry, in the model's order, and a view makes one socket for each
 * item of its entry; both are reused on later plans, with the surplus hidden. A view keeps its
 * index and reads the model anew on each update, so views and model entries must stay in the same
 * order. CollectionRoutine first lights the sockets, and only with a prize goes on to move the tub
 * to the centre, deliver the goods and bring in the replacement.
 */
#include "features/picker/views/PickerMiniJackpotsGroupView.h"

namespace features::picker {

REGISTER_COMPONENT(PickerMiniJackpotItem, m_anim, m_image, m_emptyItemImage, m_amountText)
REGISTER_COMPONENT(PickerMiniJackpotView)
REGISTER_COMPONENT(PickerMiniJackpotsGroupView, m_miniJackpotsContainer, m_miniJackpotAwardCenter,
                   m_miniJackPotWidth, m_moveToCenterDuration, m_itemPrefab, m_miniJackpotPrefab)

namespace {

constexpr float widestWindow = 240; // that fits on a tub, without its rim
constexpr float widthOfItem = 48;
constexpr float widestRow = 1820; // of mini jackpots
constexpr const char* itemsContainer = "container/itemsContainer";
constexpr const char* goodsContainer = "container/goodsContainer";

}

// --- a socket

void PickerMiniJackpotItem::SetImages(const TollgrovePickerController& controller, int gemType)
{
    // The shipped art has the names of the skin's.
    const auto show = [gemType](const Ref<ui::Image>& image, const SpritePointer& sprite, const char* name) {
        // A sprite from the controller comes first. Without one the name is built from the type,
        // so type 2 gives "picker/miniJackpotItem_2" for the full socket.
        if (sprite)
            image->SetSprite(sprite);
        else
            image->SetSprite(Format("picker/{0}_{1}", name, gemType));
    };
    show(m_image, controller.GetItemSprite(gemType), "miniJackpotItem");
    show(m_emptyItemImage, controller.GetEmptyItemSprite(gemType), "miniJackpotItemEmpty");
}

void PickerMiniJackpotItem::SetAmount(int amount)
{
    m_amountText->SetText(std::to_string(amount));
    m_amountText->Object()->SetActive(amount > 1);
}

void PickerMiniJackpotItem::SetState(State state)
{
    // The order must follow the enum State, whose value is the index.
    constexpr const char* states[] = {"turnOn", "turnOff", "idleOn", "idleOff"};
    m_anim->Play(states[int(state)]);
}

// --- a mini jackpot

const PickerMiniJackpot& PickerMiniJackpotView::Model() const
{
    // An index beyond the model's list throws. A surplus view keeps its old index, so it must not
    // be updated while it is hidden.
    return m_controller->Model()->miniJackpots.at(size_t(m_index));
}

void PickerMiniJackpotView::Init(const Ref<TollgrovePickerController>& controller, int index,
                                 const TemplatePointer& itemPrefab)
{
    m_controller = controller;
    m_index = index;
    m_itemPrefab = itemPrefab;
    // The animator is told the place in the row, whereas the images go by the model's type.
    Get<motion::Animator>()->SetWhole("MiniJackpotType", index);
    UpdateView();
}

void PickerMiniJackpotView::UpdateView()
{
    const PickerMiniJackpot& model = Model();
    const auto container = Need(itemsContainer);
    // Sockets are added but not removed; the loop below hides those beyond totalItems.
    while (std::ssize(m_items) < model.totalItems)
        m_items.push_back(m_itemPrefab->Make<PickerMiniJackpotItem>(container));
    for (int i = 0; i < std::ssize(m_items); ++i) {
        const auto& item = m_items[size_t(i)];
        item->Object()->SetActive(i < model.totalItems);
        item->SetImages(*m_controller, model.type);
        // With 2 of 5 items, sockets 0 and 1 are lit and 2 to 4 are empty, without a transition.
        item->SetState(i < model.currentItems ? PickerMiniJackpotItem::State::IdleOn
                                              : PickerMiniJackpotItem::State::IdleOff);
    }
    // Five sockets take 5 * 48 = 240 and keep their full size; six take 288 and are scaled by 240
    // / 288, about 0.83.
    container->SetLocalScale(std::min(1.0F, widestWindow / (float(model.totalItems) * widthOfItem)));
    // NextItem and the collection animation count from these and not from the model, so they must
    // match what was just drawn.
    m_lastCurrentItems = model.currentItems;
    m_lastTotalItems = model.totalItems;
    m_controller->BaseFeature()->FillRow(Need(goodsContainer), model.goods);
}

Ref<SceneObject> PickerMiniJackpotView::NextItem() const
{
    // With 3 of 5 lit this is socket 3, and with 5 of 5 it is 4. The inner max keeps the upper
    // bound from falling below 0, which std::clamp does not allow. A view without sockets answers
    // with its own object.
    const int next = std::clamp(m_lastCurrentItems, 0, std::max(0, m_lastTotalItems - 1));
    return next < std::ssize(m_items) ? m_items[size_t(next)]->Object() : Object();
}

Task<> PickerMiniJackpotView::CollectionAnimationRoutine(int gems)
{
    // The old count is returned while the new one, capped at the total, is stored. With 3 of 5 lit
    // and 4 gems, first is 3 and the new count 5, so sockets 3 and 4 turn on.
    const int first =
        std::exchange(m_lastCurrentItems, std::min(m_lastCurrentItems + gems, m_lastTotalItems));
    for (int i = first; i < m_lastCurrentItems; ++i)
        m_items[size_t(i)]->SetState(PickerMiniJackpotItem::State::TurnOn);
    // The side follows the first socket that was filled: of five, 0 is left, 1 to 3 are the centre
    // and 4 is right.
    co_await PickerPart::Play(Get<motion::Animator>(), first == 0                      ? "CollectionLeft"
                                                       : first + 1 >= m_lastTotalItems ? "CollectionRight"
                                                                                       : "CollectionCenter");
}

Task<> PickerMiniJackpotView::OnMiniJackpotAward(PickerPrize prize)
{
    // The goods are delivered from the tub's own container, so this has to end before the tub
    // leaves.
    co_await m_controller->DeliverGoods(Need(goodsContainer), prize);
    m_controller->BaseFeature()->PlaySound("minijackpot completion fall");
    co_await PickerPart::Play(Get<motion::Animator>(), "ExitAfterCollection");
}

// --- the row

void PickerMiniJackpotsGroupView::OnModelSet()
{
    m_model->OnPlanChanged.Add(this, &PickerMiniJackpotsGroupView::UpdateView);
    m_controller->OnLoungeReady.Add(this, &PickerMiniJackpotsGroupView::Enter);
    UpdateView();
}

// The skin's template serves if it has all that a mini jackpot needs.
Ref<SceneObject> PickerMiniJackpotsGroupView::MakeMiniJackpot() const
{
    if (const auto prefab = m_controller->GetMiniJackPotPrefab()) {
        const auto view = prefab->Make(m_miniJackpotsContainer);
        if (view && view->Get<motion::Animator>() && view->Find(itemsContainer) && view->Find(goodsContainer))
            return view;
        // The rejected copy is already a child of the container and would stay in the row beside
        // its substitute.
        if (view)
            view->Destroy();
    }
    return m_miniJackpotPrefab->Make(m_miniJackpotsContainer);
}

void PickerMiniJackpotsGroupView::UpdateView()
{
    const auto count = m_model->miniJackpots.size();
    while (m_miniJackpots.size() < count) {
        // The skin's template is asked for only when a view is missing; views that exist keep the
        // look they were made with.
        const auto view = MakeMiniJackpot();
        view->SetName(Format("MiniJackpot{0}", m_miniJackpots.size()));
        m_miniJackpots.push_back(view->Add<PickerMiniJackpotView>());
    }
    for (size_t i = 0; i < m_miniJackpots.size(); ++i) {
        m_miniJackpots[i]->Object()->SetActive(i < count);
        // The place in the list is also the index in the model. ViewOf and CollectionRoutine rely
        // on that.
        if (i < count)
            m_miniJackpots[i]->Init(m_controller, int(i), m_itemPrefab);
    }
    SortMiniJackPotsUIPositions();
}

void PickerMiniJackpotsGroupView::ResetMiniJackpotOutOfScreen() const
{
    for (const auto& view : m_miniJackpots)
        view->SetToOutOfScreen();
}

void PickerMiniJackpotsGroupView::Enter()
{
    for (const auto& view : m_miniJackpots)
        view->Entrance();
    PlaySound("minijackpot entrance");
}

void PickerMiniJackpotsGroupView::SortMiniJackPotsUIPositions() const
{
    const auto count = float(m_model->miniJackpots.size());
    // At the default width of 344, five take 1720 and fit; six take 2064 and are scaled by 1820 /
    // 2064, about 0.88.
    m_miniJackpotsContainer->SetLocalScale(std::min(1.0F, widestRow / (count * m_miniJackPotWidth)));
    // The row is centred on 0: two stand at -172 and 172, three at -344, 0 and 344. The hidden
    // ones get places too, past the right end.
    for (size_t i = 0; i < m_miniJackpots.size(); ++i)
        m_miniJackpots[i]->Object()->SetLocalPosition(
            {(float(i) - (count - 1) / 2) * m_miniJackPotWidth, 0, 0});
}

Ref<PickerMiniJackpotView> PickerMiniJackpotsGroupView::ViewOf(int gemType) const
{
    // The first entry of that type wins, and its position in the model picks the view.
    const auto found = std::ranges::find(m_model->miniJackpots, gemType, &PickerMiniJackpot::type);
    return found == m_model->miniJackpots.end()
               ? nullptr
               : m_miniJackpots.at(size_t(found - m_model->miniJackpots.begin()));
}

Task<> PickerMiniJackpotsGroupView::CollectionRoutine(int index, int gems, PickerPrize prize)
{
    const auto view = m_miniJackpots.at(size_t(index));
    co_await view->CollectionAnimationRoutine(gems);
    // Without goods there is no exit to play; the view is only brought level with the model.
    if (prize.goods.IsEmpty())
        co_return view->UpdateView();

    // The order of siblings can change freely, since places are worked out from the order in
    // m_miniJackpots.
    view->Object()->SetLastSibling();
    view->MoveToForeground();
    co_await motion::MoveInWorld(view->Object(), m_miniJackpotAwardCenter->Position(), m_moveToCenterDuration)
        .Ease(motion::Ease::InOutQuad);
    PlaySound("minijackpot completion goods presentation");
    co_await view->OnMiniJackpotAward(prize);
    // The tub goes back to its place and gets its next content only after the exit has played;
    // sooner, the player would see it jump from the centre and change.
    SortMiniJackPotsUIPositions();
    view->UpdateView();
    view->Replace();
    PlaySound("minijackpot entrance");
}

}
