/*
 * Connects a feature to the lobby, tables, results and marketing, and decides whether the player
 * may enter it. Describe stores the description and registers everything under the feature's own
 * object as owner. The static lookups then read these registries, and the registered callbacks
 * come back to the feature for its current state. IsOpenToPlayer is the gate that marketing
 * openers pass through.
 */
#include "cardGames/lobby/Feature.h"

#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/match/EndOfMatch.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/services/LocalDataController.h"
#include "engine/ui/Theme.h"

namespace cardGames {

namespace {

// Holds plain pointers, so an entry must not outlive its feature. That is why Describe adds it
// with the feature's object as owner.
Registry<MetaType, Feature*> features;
Registry<marketing::Event, Feature::ScreenOffer> offers;

}

Ref<Feature> Feature::Find(const MetaType& name)
{
    Feature* const* found = features.Find(name);
    return found ? *found : nullptr;
}

std::vector<Ref<Feature>> Feature::All()
{
    std::vector<Ref<Feature>> all;
    for (const MetaType& name : features.Keys())
        all.push_back(Find(name));
    return all;
}

const Feature::ScreenOffer* Feature::OfferOf(marketing::Event event)
{
    return offers.Find(event);
}

bool Feature::OffersItemsAt(const std::string& location)
{
    return std::ranges::any_of(All(), [&](const auto& feature) {
        return std::ranges::count(feature->m_description.offerLocations, location) > 0;
    });
}

int Feature::MinLevel() const
{
    const auto& [setting, byDefault] = m_description.minLevel;
    return LocalDataController::Instance()->GetSettingAsInt(setting, byDefault);
}

bool Feature::IsOffered() const
{
    return MinLevel() != -1;
}

bool Feature::IsOpenToPlayer() const
{
    // IsOffered has to be asked as well: a closed feature has the level -1, which every player's
    // level would satisfy.
    return IsOffered() && SignedInLevel() >= MinLevel();
}

void Feature::TellWhyClosed() const
{
    // A feature that is offered can only be closed because of the player's level, so that level is
    // the answer.
    if (IsOffered())
        TellOpeningLevel(MinLevel());
    else
        PopupManager::Instance()->ShowMessagePopup(m_description.title + "\nThis is closed at the moment.",
                                                   PopupManager::AddMode::ShowAndRemove);
}

void Feature::Introduce() const
{
    const Introduction& introduction = m_description.introduction;
    const auto view = FindView(introduction.view);
    // Returns before the flag is set, so that an introduction that couldn't be shown still counts
    // as unseen.
    if (!IsRunning() || !view)
        return;
    ServerPlayerStateController::Instance()->Set(introduction.shownFlag, 1);
    view->Make(OverlaysManager::Instance()->Object());
}

void Feature::Describe(Description description)
{
    using AddMode = PopupManager::AddMode;
    // The parameter is empty from here on. Everything below, and the callbacks later, read the
    // member.
    m_description = std::move(description);
    // Feature itself is no Owner, so the class that derives from it must be one too. Otherwise
    // this is null and the entries have no owner.
    const auto* owner = dynamic_cast<const Owner*>(this);
    features.Add(owner, m_description.name, this);

    for (const Opener& opener : m_description.openers) {
        // An opener may have both a decision and an action, and each is registered separately. The
        // level is checked when they are called, so a player who reaches it later gets in without
        // a new registration.
        if (opener.decision)
            Openers::decisions.Add(owner, *opener.decision, [this, open = opener.open](auto&) {
                if (IsOpenToPlayer())
                    open(AddMode::DontShowIfPopupShown);
            });
        if (opener.action)
            Openers::actions.Add(owner, *opener.action, [this, opener](auto&, int) {
                if (!IsOpenToPlayer())
                    return TellWhyClosed();
                if (opener.waitsForPopups)
                    PopupManager::Instance()->HidePopup();
                opener.open(AddMode::ShowAndRemove);
            });
    }
    // Works on a copy, so that the feature's name can be filled in without changing the
    // description.
    for (ScreenOffer offer : m_description.offers) {
        offer.feature = m_description.name;
        offers.Add(owner, offer.event, offer);
    }
    const auto fill = [owner](const std::string& place, const std::string& view) {
        if (const auto found = Template::Find(view)) // which reports a missing one
            FeaturePlace::views.Add(owner, place, found);
    };
    // The panel uses the same registry as the other places, under a key of its own: "Strip/Fair"
    // for a feature named "Fair".
    if (!m_description.panel.view.empty())
        fill("Strip/" + m_description.name, m_description.panel.view);
    for (const auto& [place, view] : m_description.places)
        fill(place, view);
    TableMarks::Add(owner, m_description.name, m_description.mark,
                    [this](const Match& offer) { return MarkOf(offer); });
    // New data may change what MarkOf answers, so the tables' marks have to be asked for again.
    OnData.Add(owner, [] { TableMarks::Changed.Raise(); });
    if (!m_description.item.sprite.empty())
        EndOfMatch::Planning.Add(owner, [this](EndOfMatch::Plan& plan) {
            // The count is handed over as a function, so ItemsWon is asked when the row needs the
            // number, not when the plan is made.
            const Item& item = m_description.item;
            plan.rows.push_back({.position = item.rowInResults,
                                 .icon = ui::Theme::GetSprite(item.sprite),
                                 .count = [this] { return ItemsWon(); },
                                 .goods = item.goods});
        });
}

}
