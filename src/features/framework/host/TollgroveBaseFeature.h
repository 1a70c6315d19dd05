#pragma once

#include "features/framework/content/FeatureSkin.h"
#include "features/framework/host/GameAdapters.h"

namespace features::framework {

enum class GoodsPrize {
    Tier,
    TierCollection,
    Plan,
    PlanCollection,
    Character,
    MiniJackpot,
    Snake,
    Box,
    Wheel,
    Gacha
};
ENUM_NAMES(GoodsPrize, Tier, TierCollection, Plan, PlanCollection, Character, MiniJackpot, Snake, Box, Wheel,
           Gacha)

// What the views of a feature need every day: its goods, texts, sounds and stored values. Each feature has
// one, and its lounge hands it to every view that is an IBaseFeatureReceiver.
class TollgroveBaseFeature : public Owner {
public:
    explicit TollgroveBaseFeature(GameAdapters host) : m_host(std::move(host)) {}

    const GameAdapters& Host() const { return m_host; }

    FeatureSkinPointer skin; // null until the feature's screen was first opened

    // --- goods
    // Shows the goods below the container. The location tells the host how large they are and how they are
    // arranged: the name of a prize, or that of a view.
    virtual void PopulateGoods(const Ref<SceneObject>& container, const TollgroveGoodsList& goods,
                               const std::string& location);
    void PopulateGoods(const Ref<SceneObject>& container, const TollgroveGoodsList& goods,
                       GoodsPrize goodsPrize)
    {
        PopulateGoods(container, goods, engine::NameOf(goodsPrize));
    }
    // Shows them in a row in place of what is there: as high as the row, and smaller if they would not fit.
    // A row in a scroll view grows instead, before its amounts get too small to read.
    void FillRow(const Ref<SceneObject>& row, const TollgroveGoodsList& goods);
    // Credits the goods, which may fly from the container. The task ends when they are credited.
    virtual Task<> DeliverGoods(Ref<SceneObject> goodsContainer, TollgroveGoodsList goods);

    // --- texts
    // Fills the placeholders "{-}" of the label's authored text, one after the other. Surplus placeholders
    // cut the text off, and without arguments it becomes empty.
    static void LocaliseText(const Ref<ui::LabelBase>& label, const std::vector<std::string>& args);
    static std::string ResolveText(std::string_view text, const std::vector<std::string>& tokens);
    // Writes the remaining time, unless it is 0 or the label is hidden.
    static void SetTimerText(const Ref<ui::LabelBase>& label, int64_t remainingSeconds);
    // Counts an amount up or down. A newer count on the same label replaces the older one.
    static void CountNumbers(const Ref<ui::LabelBase>& label, int64_t fromNum, int64_t toNum, double duration,
                             const std::string& prefix = {}, const std::string& suffix = {});

    // --- sounds of the skin; one that it lacks is skipped
    void PlaySound(std::string_view clipName, bool loop = false);
    void StopSound(std::string_view clipName); // that was started as a loop

    void ReportEvent(const std::string& eventName, const Json& eventParameters = {},
                     std::optional<int> eventId = {});

    // --- values that the device stores for each player
    bool LoadKeyValue(const std::string& key) const;
    void SaveKeyValue(const std::string& key, bool value);
    int LoadIntValue(const std::string& key) const;
    void SaveIntValue(const std::string& key, int value);
    int64_t LoadLongValue(const std::string& key) const;
    void SaveLongValue(const std::string& key, int64_t value);
    float LoadFloatValue(const std::string& key) const;
    void SaveFloatValue(const std::string& key, float value);

private:
    std::string KeyOf(const std::string& key) const;

    GameAdapters m_host;
    std::map<std::string, engine::sound::ClipPointer> m_loops; // The skin may change while they play.
};

// A view that gets its feature's service object when the lounge is set up.
class IBaseFeatureReceiver {
public:
    virtual ~IBaseFeatureReceiver() = default;
    virtual void SetBaseFeature(const Ref<TollgroveBaseFeature>& baseFeature) = 0;
};

}
