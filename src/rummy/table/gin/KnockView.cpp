#include "rummy/table/gin/KnockView.h"

#include "common/base/Log.h"

namespace rummy {

REGISTER_COMPONENT(KnockView)

void KnockView::Describe(Members<KnockView>& members)
{
    members.Operation("OnAnimationDone", &KnockView::OnAnimationDone);
}

void KnockView::OnAnimationDone()
{
    Log("knock animation done");
}

}
