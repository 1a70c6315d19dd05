#include "qa/table/CheatMenuPopup.h"

#include "engine/data/Numbers.h"
#include "engine/data/Random.h"
#include "foundation/TestTools.h"
#include "rummy/match/MatchServices.h"

namespace qa {

REGISTER_COMPONENT(CheatMenuPopup, m_pointGapInput, OnSendCheat, RandomCheat, OnEndMatchWithPointGap)

void CheatMenuPopup::OnSendCheat(EndRoundResult result)
{
    if (TestTools::AreAvailable())
        Game().SendDebugEndRoundCommand(result);
    HideThis();
}

void CheatMenuPopup::RandomCheat()
{
    OnSendCheat(EndRoundResult(engine::data::Random::Shared().Next(int(EndRoundResult::HitTheWall) + 1)));
}

void CheatMenuPopup::OnEndMatchWithPointGap(bool win)
{
    const auto gap = engine::data::ParseNumber<int>(m_pointGapInput->Text());
    if (!gap)
        return;
    if (TestTools::AreAvailable())
        Game().SendDebugEndRoundWithGapCommand(win, *gap);
    HideThis();
}

}
