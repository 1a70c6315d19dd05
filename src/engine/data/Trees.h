#pragma once

#include <algorithm>
#include <functional>
#include <vector>

// Walks through trees of any kind of node. `children` gives the children of a node, in order.
namespace engine::data {

// Each node before its children, the head first.
template <class T, class Children>
std::vector<T> AsDFS(const T& head, const Children& children)
{
    std::vector<T> nodes{head};
    for (const T& child : children(head))
        std::ranges::move(AsDFS<T>(child, children), std::back_inserter(nodes));
    return nodes;
}

// Level by level, the head first.
template <class T, class Children>
std::vector<T> AsBFS(const T& head, const Children& children)
{
    std::vector<T> nodes{head};
    for (size_t i = 0; i < nodes.size(); ++i)
        std::ranges::copy(children(T(nodes[i])), std::back_inserter(nodes));
    return nodes;
}

// Without the head: its children, then the descendants of each of them.
template <class T, class Children>
std::vector<T> Descendants(const T& head, const Children& children)
{
    std::vector<T> nodes;
    std::ranges::copy(children(head), std::back_inserter(nodes));
    for (size_t i = 0, count = nodes.size(); i < count; ++i)
        std::ranges::move(Descendants<T>(T(nodes[i]), children), std::back_inserter(nodes));
    return nodes;
}

}
