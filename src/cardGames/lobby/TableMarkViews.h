// The views that draw the marks of features on a table offer. They know no feature: see TableMarks.
#pragma once

#include "cardGames/lobby/TableMarks.h"

namespace cardGames {

// One mark: a feature's icon, with its amount if the template has a label for it.
class MultimetaRewardViewItem final : public Component {
    COMPONENT(MultimetaRewardViewItem)

public:
    // Hides the item when there is no mark. Returns whether it is shown.
    bool UpdateDisplay(const std::optional<TableMark>& mark);
    void ShowAmount(bool isShown); // unless the mark has none

    MetaType feature;

private:
    Ref<ui::Image> m_icon;
    Ref<ui::Image> m_backdrop;
    Ref<ui::LabelBase> m_amount; // Its text is the pattern for the amount.
    Ref<SceneObject> m_ownView;  // The mark's own, in their place.
    bool m_hasAmount = false;
};

// Shows the marks of one view, side by side.
class TableIconsView : public Component {
    COMPONENT(TableIconsView)

public:
    // Returns whether any mark is shown.
    bool UpdateIcons(const Match& offer);

private:
    void AddNewFeatures();

    std::string m_mark; // the view
};

// The badges of the features whose items a table pays.
class MultimetaRewardView final : public TableIconsView {
    COMPONENT(MultimetaRewardView)

public:
    // Hides the view, and returns false, when no feature runs on the table.
    bool UpdateMultiMetaData(const Match& offer);
};

// The reward strip of a table: its album packs and its badges, or an ornament when it has neither.
class MatchRewardsView final : public Component {
    COMPONENT(MatchRewardsView)

public:
    void UpdateCollectibleData(const Match& offer) { ShowPacks(TableMarks::Of("Collectibles", offer)); }
    void HideCollectibles() { ShowPacks(std::nullopt); }
    void UpdateMultiMetaData(const Match& offer);
    void SetNoRewardGraphic(engine::Colour colour) { m_noRewardsGraphics->SetColour(colour); }
    int GetGuaranteedPacks() const { return m_guaranteedPacks; }

private:
    void ShowPacks(const std::optional<TableMark>& packs);
    void ShowAmounts(bool areShown);
    void Arrange();

    Ref<SceneObject> m_strip;
    Ref<MultimetaRewardViewItem> m_collectibleTableView;
    Ref<MultimetaRewardView> m_multimetaRewardView;
    Ref<ui::Image> m_noRewardsGraphics;
    int m_guaranteedPacks = 0;
};

}
