// Steps that several kinds of banners and offers share. The nodes come from a download, so any of them may be
// missing.
#pragma once

#include "common/marketing/IMSInteractionZone.h"

namespace cardGames {

// Makes the node a button that runs the action once for each click, in place of the owner's earlier one.
void WireClick(const Ref<SceneObject>& node, const Owner* owner, std::function<void()> action);

// Fills and shows the coins and the price, hides the one that has no value, and hides the countdown.
void FillCoinsAndPrice(const Ref<SceneObject>& root, std::optional<int64_t> coins,
                       const std::optional<std::string>& priceUsd, const StorePackage& package);
// Takes the coins, the text about a pack, the price and the percentage from the first entry of the zone's
// content.
void FillDirectOffer(const Ref<SceneObject>& root, const IMSInteractionZone& zone);
// Writes the player's name into the label "Nickname", in place of "{0}" or else of the whole text.
void FillNickname(const Ref<SceneObject>& root);

// Reads the name of the first child of "Version" as a number.
std::optional<float> ReadLayoutVersion(const Ref<SceneObject>& root);

}
