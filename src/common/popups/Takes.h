#pragma once

#include "engine/core/Error.h"
#include "engine/scene/SceneObject.h"

#include <type_traits>

namespace common {

// Passes arguments to a popup that is opened by name, so they are checked only at run time. It serves the
// operations whose popup class is not written yet, and can be removed with the last of them.
template <class... Data>
class Takes {
public:
    virtual ~Takes() = default;
    virtual void Init(Data... data) = 0;
};

template <class... Data>
void Give(const SceneObject& popup, const Data&... data)
{
    static_assert((!std::is_pointer_v<Data> && ...), "popups take texts and shared things");
    if constexpr (sizeof...(Data) > 0) {
        const auto taker = popup.Get<Takes<Data...>>();
        if (!taker)
            throw Error(popup.Name() + " does not take what it is given");
        taker->Init(data...);
    }
}

}
