#include "rummy/tutorial/Tip.h"

namespace rummy {

REGISTER_COMPONENT(Tip)

void Tip::Describe(Members<Tip>& members)
{
    members.Operation("Exit", &Tip::Exit).Operation("Remove", &Tip::Remove);
}

}
