/*
 * Keeps its object, and the loader's data, across scene changes.
 */
#include "kits/slots/ModularClass.h"

namespace kits {

REGISTER_COMPONENT(ModularClass)

void ModularClass::OnCreated()
{
    Object()->KeepAcrossScenes();
}

}
