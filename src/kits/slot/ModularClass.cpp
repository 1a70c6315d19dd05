/*
 * Keeps its object across scenes, so that the slot game can read the selected game and token from
 * it.
 */
#include "kits/slot/ModularClass.h"

namespace kits {

REGISTER_COMPONENT(ModularClass)

void ModularClass::OnCreated()
{
    Object()->KeepAcrossScenes();
}

}
