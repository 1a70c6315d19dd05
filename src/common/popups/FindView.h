#pragma once

#include "engine/scene/Template.h"

#include <set>
#include <string_view>

namespace common {

// Returns the view with this file name, from any folder of the views. Returns null if there is none, and
// throws if there are two.
TemplatePointer FindView(std::string_view fileName);

// The classes that some code opens by type. Each needs a view of its name; a test checks that.
std::set<const engine::ClassInfo*>& ClassesOpenedByType();

template <class View>
inline const bool isOpenedByType = ClassesOpenedByType().insert(&View::StaticClass()).second;

// The view of a popup or overlay is named after its class.
template <class View>
std::string_view ViewNameOf()
{
    static_cast<void>(&isOpenedByType<View>); // lists the class, at the program's start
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
