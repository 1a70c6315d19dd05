#include "rummy/table/gin/KnockView.h"

#include "common/base/Log.h"

namespace rummy {

REGISTER_COMPONENT(KnockView, OnAnimationDone)

void KnockView::OnAnimationDone()
{
    Log("knock animation done");
}

}
