/*
 * Shows the opponent's hand as a fan of card backs, where the number of children in the fan is the
 * count itself. A new count first shows the hand, which also checks for a change of the opponent's
 * deck image, then adds or removes cards and spreads the fan again. The image arrives later
 * through a callback, and the theme's own back stands in until then.
 */
#include "rummy/table/OppoHandCardsInfo.h"

#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "rummy/models/RummyModelManager.h"

#include <numbers>

namespace rummy {

namespace {

std::string OpponentsDeckImagePath()
{
    const auto table = RummyModelManager::Instance()->GetTable();
    const auto user = table ? table->GetUser(1) : nullptr;
    return user && user->deckModel ? user->deckModel->backPlayerCards : "";
}

}

REGISTER_COMPONENT(OppoHandCardsInfo, m_oppoCardsHolder, m_fan, m_oppoCurrentCardsCount, m_cardBack, m_radius,
                   m_degreesPerCard)

SpritePointer OppoHandCardsInfo::Back() const
{
    return m_deckBack ? m_deckBack : ui::Theme::Sprites().Find("card/back");
}

void OppoHandCardsInfo::Show(bool show)
{
    m_oppoCardsHolder->SetActive(show);
    const std::string path = OpponentsDeckImagePath();
    if (!show || path == m_deckImagePath)
        return;
    // Stored before the request, so that the callback can tell whether its image is still the one
    // wanted. The former back is dropped now, or it would stay while the new one loads.
    m_deckImagePath = path;
    UseDeckBack(nullptr);
    if (path.empty())
        return;
    const auto assets = RemoteAssetManager::Instance();
    assets->GetImage(assets->CdnBase(), path, this, [this, path](const SpritePointer& image, bool) {
        if (!image)
            LogError("Failed to get deck image from - " + path);
        else if (path == m_deckImagePath)
            UseDeckBack(image);
    });
}

void OppoHandCardsInfo::UseDeckBack(const SpritePointer& back)
{
    m_deckBack = back;
    for (const auto& card : m_fan->Children())
        ShowBack(card);
}

void OppoHandCardsInfo::ShowBack(const Ref<SceneObject>& card) const
{
    card->Find<ui::Image>("Side")->SetSprite(Back());
}

void OppoHandCardsInfo::UpdateOppoCurrentCards(int cardsCount)
{
    Show(true);
    UpdateOppoCurrentCardsLabel(cardsCount);
}

// A negative count is treated as zero. Both loops need the child count to change at once. Going
// from 5 cards to 3 removes index 2 twice.
void OppoHandCardsInfo::UpdateOppoCurrentCardsLabel(int cardsCount)
{
    m_oppoCurrentCardsCount->SetText(std::to_string(cardsCount));
    m_oppoCurrentCardsCount->Object()->Parent()->SetActive(cardsCount > 0);
    // Cards come and go in the middle, where the flights begin and end.
    while (Count() > std::max(cardsCount, 0))
        m_fan->Child(Count() / 2)->Destroy();
    while (Count() < cardsCount) {
        const int middle = Count() / 2;
        const auto card = m_cardBack->Make(m_fan);
        card->SetSiblingIndex(middle);
        ShowBack(card);
    }
    Spread();
}

void OppoHandCardsInfo::Spread()
{
    for (int i = 0; i < Count(); ++i) {
        // The angles lie evenly around zero: at 3.1 degrees per card, five cards get -6.2, -3.1,
        // 0, 3.1 and 6.2.
        const float degrees = (float(i) - float(Count() - 1) / 2) * m_degreesPerCard;
        const float angle = degrees * std::numbers::pi_v<float> / 180;
        const auto card = m_fan->Child(i);
        // An earlier spread may still be moving this card, and the two would pull against each
        // other.
        motion::StopAllOf(card.Get());
        motion::Move(card, {m_radius * std::sin(angle), m_radius * (1 - std::cos(angle))}, "card-to-hand");
        motion::Rotate(card, degrees, "card-to-hand");
    }
}

}
