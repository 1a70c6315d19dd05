/*
 * Does the everyday work for a feature's views between the skin, the host's adapters and the
 * device's storage. Goods, sounds and events go on to the adapters, which therefore have to be
 * set. Row sizes, text patterns and running counts are worked out here. The loops in progress are
 * remembered in m_loops, and stored values are kept under keys that begin with the player's id.
 */
#include "features/framework/host/TollgroveBaseFeature.h"

#include "engine/data/Collections.h"
#include "engine/data/Preferences.h"
#include "engine/ui/LineGroup.h"
#include "engine/ui/ScrollView.h"
#include "foundation/Wording.h"

namespace features::framework {

using engine::data::GetOrDefault;
using engine::data::Preferences;

void TollgroveBaseFeature::PopulateGoods(const Ref<SceneObject>& container, const TollgroveGoodsList& goods,
                                         const std::string& location)
{
    // The empty callback leaves the size of the views to the host, whereas FillRow passes one that
    // sets it.
    m_host.goods->PopulateGoods(goods, container, {}, location);
}

// Chooses one side length for square cells, then lets the host create them and resizes them in its
// callback. The row must have a parent, which is searched for a scroll view.
void TollgroveBaseFeature::FillRow(const Ref<SceneObject>& row, const TollgroveGoodsList& goods)
{
    for (const auto& child : row->Children())
        child->Destroy();
    constexpr float smallestInList = 72; // the amounts can still be read
    const auto group = row->Get<ui::LineGroup>();
    const auto list = row->Parent()->Get<ui::ScrollView>();
    const float spacing = group ? group->Spacing() : 0;
    // An empty list counts as one good, which avoids a division by zero below.
    const auto count = float(std::max<size_t>(goods.goods.size(), 1));
    // In a scroll view the list's width counts, not the row's own, because an earlier call may
    // have widened the row.
    const float width = list ? list->Object()->Width() : row->Width();
    // Solves count * side + (count - 1) * spacing = width for the side. With width 500, spacing 10
    // and 3 goods it is 510 / 3 - 10 = 160, and a row 120 high limits that to 120.
    float side = std::min(row->Height(), (width + spacing) / count - spacing);
    if (list) {
        // With 10 goods in the same list the side would be 41, so it is raised to 72 and the row
        // becomes 10 * 82 - 10 = 810 wide, which scrolls. A row lower than 72 keeps its height as
        // the side.
        side = std::max(side, std::min(row->Height(), smallestInList));
        row->SetWidth(std::max(width, count * (side + spacing) - spacing));
    }
    const auto fit = [side](const std::vector<Ref<SceneObject>>& cells) {
        for (const auto& cell : cells)
            cell->SetSize({side, side});
    };
    m_host.goods->PopulateGoods(goods, row, fit, row->Name());
}

Task<> TollgroveBaseFeature::DeliverGoods(Ref<SceneObject> goodsContainer, TollgroveGoodsList goods)
{
    co_await m_host.goods->OnGoodsClaimed(goods, goodsContainer, true);
}

void TollgroveBaseFeature::LocaliseText(const Ref<ui::LabelBase>& label, const std::vector<std::string>& args)
{
    // Starts from the authored pattern and not from the text on show, so the same label can be
    // filled again and again.
    label->SetText(ResolveText(label->Pattern(), args));
}

// Each token is appended to the result and the text before it is dropped, so a token that itself
// contains "{-}" is not filled again.
std::string TollgroveBaseFeature::ResolveText(std::string_view text, const std::vector<std::string>& tokens)
{
    constexpr std::string_view placeholder = "{-}";
    if (tokens.empty())
        return {};
    std::string filled;
    for (const std::string& token : tokens) {
        const size_t end = text.find(placeholder);
        if (end == std::string_view::npos)
            break;
        filled.append(text.substr(0, end)).append(token);
        text.remove_prefix(end + placeholder.size());
    }
    // Adds what follows the last filled placeholder, up to the next one if there is any. "{-} of
    // {-}" with only "3" gives "3 of ", and surplus tokens are ignored.
    return filled.append(text.substr(0, text.find(placeholder)));
}

void TollgroveBaseFeature::SetTimerText(const Ref<ui::LabelBase>& label, int64_t remainingSeconds)
{
    // At zero or below the label keeps its last text, so the caller has to replace it when the
    // time is up.
    if (remainingSeconds > 0 && label && label->Object()->IsShown())
        label->SetText(wording::TimeLeft(remainingSeconds));
}

void TollgroveBaseFeature::CountNumbers(const Ref<ui::LabelBase>& label, int64_t fromNum, int64_t toNum,
                                        double duration, const std::string& prefix, const std::string& suffix)
{
    constexpr double shortest = 0.2;
    // Copies the label and both texts, because the motion calls this long after CountNumbers has
    // returned.
    const auto show = [=](double amount) {
        label->SetText(prefix + wording::ShortAmount(int64_t(std::floor(amount))) + suffix);
    };
    // Has to come before the new count starts, or the older one would go on writing to the label
    // as well.
    motion::StopAllOf(label.Get());
    show(double(fromNum));
    motion::Count(label.Get(), double(fromNum), double(toNum), std::max(duration, shortest), show)
        .Ease(motion::Ease::Linear);
}

void TollgroveBaseFeature::PlaySound(std::string_view clipName, bool loop)
{
    // The skin is null before the screen was first opened, and then no sound plays.
    const auto clip = skin ? GetOrDefault(skin->sounds, std::string(clipName)) : nullptr;
    if (!clip)
        return;
    // Keeps the clip itself, so that StopSound stops the one that was started even if the skin has
    // another under this name by then.
    if (loop)
        m_loops[std::string(clipName)] = clip;
    m_host.sounds->PlayAudioClip(clip, loop);
}

void TollgroveBaseFeature::StopSound(std::string_view clipName)
{
    // Taking the entry out makes a second stop do nothing. Clips played once were never entered,
    // so they play to their end.
    if (const auto loop = m_loops.extract(std::string(clipName)))
        m_host.sounds->StopAudioClip(loop.mapped());
}

void TollgroveBaseFeature::ReportEvent(const std::string& eventName, const Json& eventParameters,
                                       std::optional<int> eventId)
{
    m_host.general->ReportEvent(eventName, eventParameters, eventId);
}

// Player 7 and "seen" give "7_seen". The id is read on every call, so the keys follow a change of
// player.
std::string TollgroveBaseFeature::KeyOf(const std::string& key) const
{
    return Format("{0}_{1}", m_host.general->GetUserData().id, key);
}

bool TollgroveBaseFeature::LoadKeyValue(const std::string& key) const
{
    // Flags are stored as the int 0 or 1, and any other number reads as false.
    return LoadIntValue(key) == 1;
}

void TollgroveBaseFeature::SaveKeyValue(const std::string& key, bool value)
{
    SaveIntValue(key, value ? 1 : 0);
}

int TollgroveBaseFeature::LoadIntValue(const std::string& key) const
{
    return Preferences::Instance().Int(KeyOf(key));
}

void TollgroveBaseFeature::SaveIntValue(const std::string& key, int value)
{
    Preferences::Instance().Set(KeyOf(key), value);
}

// The key says nothing about the type, so int, long and float values of one name would share an
// entry.
int64_t TollgroveBaseFeature::LoadLongValue(const std::string& key) const
{
    return Preferences::Instance().Long(KeyOf(key));
}

void TollgroveBaseFeature::SaveLongValue(const std::string& key, int64_t value)
{
    Preferences::Instance().Set(KeyOf(key), value);
}

float TollgroveBaseFeature::LoadFloatValue(const std::string& key) const
{
    return Preferences::Instance().Float(KeyOf(key));
}

void TollgroveBaseFeature::SaveFloatValue(const std::string& key, float value)
{
    Preferences::Instance().Set(KeyOf(key), value);
}

}
