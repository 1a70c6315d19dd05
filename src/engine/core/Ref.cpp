/*
 * Throws the error for dereferencing an empty Ref, naming the type it refers to.
 */
#include "engine/core/Ref.h"

#include "engine/core/ErrorBoundary.h"

namespace engine {

void ThrowEmptyReference(const std::type_info& pointer)
{
    std::string name = FullName(pointer);
    name.pop_back(); // the asterisk
    throw Error("called through an empty reference to " + name);
}

}
