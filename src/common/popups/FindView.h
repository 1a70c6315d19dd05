#pragma once

#include "engine/scene/Template.h"

#include <string_view>

namespace common {

// Returns the view with this file name, from any folder of the views. Returns null if there is none, and
// throws if there are two.
TemplatePointer FindView(std::string_view fileName);

// The view of a popup or overlay is named after its class.
template <class View>
std::string_view ViewNameOf()
{
    return View::StaticClass().shortName;
}

// Hands a popup or overlay its arguments. A class that takes none needs no Init.
template <class View, class... Data>
void InitView(View& view, const Data&... data)
{
    if constexpr (sizeof...(Data) > 0 || requires { view.Init(); })
        view.Init(data...);
}

}
