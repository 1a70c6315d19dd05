/*
 * Gives the match flow short ways to the table's views, with a null passed along where a link is
 * absent. Two chains supply them: the screen leads to the contents, the header and the timers,
 * while the factory leads to the hand and the animation view, and that one to the shuffle and
 * knock views. Nothing is cached, so each call looks the view up afresh, and callers must test the
 * result before they use it.
 */
#pragma once

#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/BaseTableContentsView.h"
#include "rummy/table/MatchTable.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/RummyGTFactory.h"
#include "rummy/table/ShuffleView.h"
#include "rummy/table/TableView.h"
#include "rummy/table/gin/KnockAnimation.h"
#include "rummy/table/hand/BaseHandView.h"
#include "rummy/table/hud/HeaderView.h"
#include "rummy/table/hud/TableTimers.h"
#include "rummy/table/rummy51/TableAnimationsViewRummy51.h"

namespace rummy {

// The views of the table scene, as the match flow reaches them. Each is null in other scenes.
struct TableViews {
    static Ref<TableView> Screen() { return TableView::Instance(); }
    static Ref<BaseTableContentsView> Contents()
    {
        return Screen() ? Screen()->TableContentsView() : nullptr;
    }
    static Ref<HeaderView> Header() { return Screen() ? Screen()->HeaderView() : nullptr; }
    // Null at either link, the screen or its contents, ends here as null.
    static Ref<TableTimers> Timers() { return Contents() ? Contents()->timers : nullptr; }
    static Ref<BaseTableAnimationView> Animation()
    {
        const auto factory = RummyGTFactory::Instance();
        return factory ? factory->GetAnimationView() : nullptr;
    }
    static Ref<BaseHandView> Hand()
    {
        // The hand comes straight from the factory, so it does not depend on the animation view
        // being there.
        const auto factory = RummyGTFactory::Instance();
        return factory ? factory->GetHandView() : nullptr;
    }
    static Ref<ShuffleView> Shuffle() { return Animation() ? Animation()->shuffleView : nullptr; }
    // Null at a Rummy 51 table.
    static Ref<KnockAnimation> Knock() { return Animation() ? Animation()->Get<KnockAnimation>() : nullptr; }
    // Null at a gin table.
    static Ref<TableAnimationsViewRummy51> Rummy51() { return TableAnimationsViewRummy51::Instance(); }
};

}
