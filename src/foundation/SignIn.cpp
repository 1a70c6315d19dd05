#include "foundation/SignIn.h"

#include "foundation/GoodsWatch.h"

namespace foundation {

void SignIn::Begin(int player)
{
    ++*presentNumber;
    *presentPlayer = player;
    GoodsWatch::ReportMove(); // A question that was asked before may have an older answer.
}

}
