/*
 * Holds the dates and levels that the server names for the features, and repeats requests whose
 * answers are missing. Lobby events and the loop in Watch lead to Ask; Take stores its reply in
 * m_openings, which the queries at the end read. IsDue paces the loop's repeats with one entry in
 * m_waiting per question. Matches take another path: NoteEnds records when the running seasons
 * end, and AskForWhatHasChanged compares those times with the clock afterwards, without any pause.
 */
#include "cardGames/lobby/FeatureOpenings.h"

#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/lobby/Feature.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/match/EndOfMatch.h"
#include "cardGames/match/MatchLife.h"
#include "common/services/LocalDataController.h"
#include "engine/scene/Members.h"
#include "engine/scene/NextFullSecond.h"
#include "foundation/Addition.h"

namespace cardGames {

REGISTER_COMPONENT(FeatureOpenings)

namespace {

// Each part of the reply may be absent: without `ops` no dates are stored, and without `lvs` no
// level list exists at all.
const Addition
    seasonDates("openings", {"getOpenings"},
                "When the next seasons begin (`ops`), and which levels open the features (`lvs`), "
                "by the features' names. The lobby shows and announces no feature that `lvs` lacks.");

constexpr const char* ownQuestion = "openings";

// A closed feature is never missing. An open one is missing if its own answer is, or if it stands
// still although its countdown has reached 0; with 5 seconds left it is merely early.
bool IsAnswerMissing(const Feature& feature)
{
    return feature.IsOpenToPlayer() &&
           (feature.IsAnswerMissing() || (!feature.IsRunning() && feature.SecondsUntilOpen() == 0));
}

}

struct FeatureOpenings::Commands : MainCommands {
    static Query<Openings> GetOpenings()
    {
        return {Plain("getOpenings").ThatFailsQuietly(), [](const Json& reply) {
                    Openings openings;
                    for (const auto& [feature, start] : reply["ops"].Members())
                        openings.starts[feature] = start.Long();
                    // The optional tells "no list" from "not on the list". Without `lvs` it stays
                    // empty and IsOffered answers yes for every name; with it, an absent name
                    // means that the feature is closed.
                    if (reply["lvs"])
                        openings.levels.emplace();
                    for (const auto& [feature, level] : reply["lvs"].Members())
                        (*openings.levels)[feature] = level.Int();
                    return openings;
                }};
    }
};

void FeatureOpenings::OnCreated()
{
    // The dates and pauses go with the former player. The levels stay until the next answer
    // replaces them.
    LobbyLife::PlayerChanged.Add(this, [this] {
        m_openings.starts.clear();
        m_waiting.clear();
    });
    LobbyLife::SignedIn.Add(this, [this] { Ask(); });
    LobbyLife::BackFromMatch.Add(this, &FeatureOpenings::Ask);
    // Dropping the entries starts the pauses afresh, so a question that had reached a long pause
    // is soon repeated.
    LobbyLife::LobbyShown.Add(this, [this] { m_waiting.clear(); });
    MatchLife::RoundStarted.Add(this, [this](const MatchLife::RoundStart& start) {
        // NoteEnds starts from an empty map and skips what isn't running. Called in a later round,
        // it would lose the seasons that ended in an earlier one.
        if (start.isFirstRound)
            NoteEnds();
    });
    EndOfMatch::ControlReturned.Add(this, &FeatureOpenings::AskForWhatHasChanged);
    m_watch = Watch();
}

void FeatureOpenings::Ask()
{
    const auto answered = [this](const Outcome<Openings>& openings) {
        m_isAsking = false;
        // An empty outcome counts as lost only if HasNothing is false. Otherwise the loop would go
        // on repeating a question that has been settled.
        m_isAnswerMissing = !openings && !openings.HasNothing();
        if (openings)
            Take(*openings);
    };
    // Until the answer clears this flag, AreAllRunning returns false, so nobody relies on dates
    // that are just being renewed.
    m_isAsking = true;
    CardGamesCommManager::Instance()->SendRequest(Commands::GetOpenings().Then(this, answered));
}

void FeatureOpenings::Take(Openings openings)
{
    // Compared before the exchange, which moves the new openings away and replaces the old ones.
    const bool haveLevelsChanged = openings.levels != m_openings.levels;
    const Openings former = std::exchange(m_openings, std::move(openings));
    // Raised only once m_openings is replaced, so that listeners who call LevelOf read the new
    // levels.
    if (haveLevelsChanged)
        LevelsChanged.Raise();
    for (const auto& feature : Feature::All()) {
        const std::string& service = feature->About().service;
        // Before the first list there is nothing to compare with, so no feature counts as closed
        // by that answer.
        const bool wasListed = former.levels && former.levels->contains(service);
        // A feature that waits for its season has a new date to show. A running one is left alone
        // here.
        if (m_openings.starts.contains(service) && !feature->IsRunning())
            feature->OnData.Raise();
        else if (wasListed && !feature->IsOffered())
            feature->Refresh(); // The server has closed it, and its own answer says so.
    }
}

Routine FeatureOpenings::Watch()
{
    // The wait stands in the loop's increment, so the first check comes before the first wait, and
    // `continue` would not skip it.
    for (;; co_await engine::NextFullSecond()) {
        if (SignedInPlayer() && !IsGameSceneActive())
            AskForWhatIsMissing();
    }
}

// One pass over all questions. In the last condition IsDue stands before isRefreshing, so that the
// entry of the class's own question is kept up even when a feature has been refreshed.
void FeatureOpenings::AskForWhatIsMissing()
{
    bool isRefreshing = false;
    // IsDue is also called for features that have their answer, since that call erases their entry
    // and resets the pause.
    for (const auto& feature : Feature::All())
        if (IsDue(feature->About().name, cardGames::IsAnswerMissing(*feature))) {
            feature->Refresh();
            isRefreshing = true;
        }
    if (isRefreshing)
        FeaturesRefreshed.Raise();
    // A season that has ended meanwhile has another date now.
    if (IsDue(ownQuestion, m_isAnswerMissing) || isRefreshing)
        Ask();
}

// Stores ends as absolute times, because the remaining seconds would be outdated after the match.
// With 90 seconds left at 1000, the entry is 1090. Seasons that aren't running or have no time
// left get none.
void FeatureOpenings::NoteEnds()
{
    m_endsInMatch.clear();
    for (const auto& feature : Feature::All())
        if (const int64_t left = feature->IsRunning() ? feature->RemainingSeconds() : 0; left > 0)
            m_endsInMatch[feature->About().name] = Clock::UnixSeconds() + left;
}

void FeatureOpenings::AskForWhatHasChanged()
{
    // A feature without an entry has not ended. With an entry of 1090, it has from 1090 on.
    const auto hasEnded = [this](const std::string& feature) {
        const auto end = m_endsInMatch.find(feature);
        return end != m_endsInMatch.end() && end->second <= Clock::UnixSeconds();
    };
    bool hasChanged = false;
    for (const auto& feature : Feature::All()) {
        const auto& about = feature->About();
        // A feature is also asked for when the one named in its turnsWith has ended, even if its
        // own entry has not passed.
        if (!hasEnded(about.name) && !hasEnded(about.turnsWith) && !cardGames::IsAnswerMissing(*feature))
            continue;
        feature->Refresh();
        hasChanged = true;
    }
    // Without a change, a match costs no request.
    if (!hasChanged)
        return;
    FeaturesRefreshed.Raise();
    Ask();
}

// Tells whether to repeat a question now. The first miss only starts a pause, since the answer may
// still be on its way. If Next gave 2 and then 4, a question first missing at 10 would be repeated
// at 12, and next at 16 at the earliest. Each true sets the next pause, so a caller must act on
// it.
bool FeatureOpenings::IsDue(const std::string& question, bool isMissing)
{
    if (!isMissing) {
        m_waiting.erase(question);
        return false;
    }
    const double now = Clock::RealNow();
    const auto [entry, isNew] = m_waiting.try_emplace(question);
    Waiting& waiting = entry->second;
    if (!isNew && now < waiting.end)
        return false;
    waiting.end = now + waiting.pause.Next();
    return !isNew;
}

std::optional<int64_t> FeatureOpenings::SecondsUntilNextSeason(const std::string& feature) const
{
    const auto start = m_openings.starts.find(feature);
    if (start == m_openings.starts.end())
        return std::nullopt;
    // The clock may have passed the date before a new one arrives: a start of 1000 gives 30 at
    // 970, and 0 instead of -5 at 1005.
    return std::max<int64_t>(0, start->second - Clock::UnixSeconds());
}

// Features that the player can't open yet don't count against this, because IsAnswerMissing is
// false for them.
bool FeatureOpenings::AreAllRunning() const
{
    const auto isMissing = [](const Ref<Feature>& feature) { return cardGames::IsAnswerMissing(*feature); };
    return !m_isAsking && std::ranges::none_of(Feature::All(), isMissing);
}

bool FeatureOpenings::IsOffered(const std::string& feature)
{
    const auto openings = Instance();
    return !openings || !openings->m_openings.levels || openings->m_openings.levels->contains(feature);
}

int FeatureOpenings::LevelOf(const std::string& feature, const std::string& setting, int byDefault)
{
    const auto openings = Instance();
    // IsOffered must come before at(), which throws for an absent name. A feature that the list
    // lacks falls through to the setting.
    if (openings && openings->m_openings.levels && IsOffered(feature))
        return openings->m_openings.levels->at(feature);
    return LocalDataController::Instance()->GetSettingAsInt(setting, byDefault);
}

}
