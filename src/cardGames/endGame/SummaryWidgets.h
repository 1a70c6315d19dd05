// The small parts of which the summaries of a match are made.
#pragma once

namespace cardGames {

struct SideBetContainer;

// An icon with a count that runs up.
class AwardSummaryItem : public Component {
    COMPONENT(AwardSummaryItem)

public:
    void SetIcon(SpritePointer icon) { m_awardIcon->SetSprite(std::move(icon)); }
    // Does nothing while the row is hidden. An amount stands for itself; other counts are numbers of things.
    void ChangeCount(int64_t count, bool isAmount = false);

protected:
    Ref<ui::Image> m_awardIcon;
    Ref<ui::LabelBase> m_awardText;

private:
    Routine CountTo(int64_t count, bool isAmount, double fullTime);

    Routine m_countRoutine;
};

// A row for what a feature has handed out during the match.
class SimpleSummary final : public AwardSummaryItem {
    COMPONENT(SimpleSummary)

public:
    void Show(int64_t awardQuantity, bool isAmount);
};

// An amount of coins from which comets start.
class FlexibleCoinsCometOrigin final : public Component {
    COMPONENT(FlexibleCoinsCometOrigin)

public:
    void SetBalance(int64_t balance, bool showCoinSprite);
    const Ref<SceneObject>& GetOrigin() const { return m_cometOriginPoint; }

private:
    Ref<ui::LabelBase> m_balanceText;
    Ref<SceneObject> m_cometOriginPoint;
};

// The base of the panels in which a variant of a game explains its side bet.
class PlayingVariantView : public Component {
    COMPONENT(PlayingVariantView)

public:
    virtual void SetData(const SideBetContainer& sideBet, bool wasCancel, bool win) = 0;
};

// A star with a multiplier on it.
class GoldStarView final : public Component {
    COMPONENT(GoldStarView)

public:
    static bool NeedsSmallFont(float multiplier);

    void Init(float starMultiplier, bool isGold, bool useSmallFont);
    void Init(float starMultiplier, float scale, bool isGold, bool useSmallFont, bool startDisabled);
    void LightUp();
    void DisableAnim();
    void Sparkle();

private:
    Ref<ui::Image> m_starImage;
    Ref<ui::LabelBase> m_text;
    float m_smallFontSize = 60;
    SpritePointer m_goldStar;
    SpritePointer m_greyStar;          // optional
    Ref<SceneObject> m_particleEffect; // optional
};

// Opens and closes a tooltip, which may have several buttons.
class TooltipToggle final : public Component {
    COMPONENT(TooltipToggle)

public:
    void Toggle();
};

}
