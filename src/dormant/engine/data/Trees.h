#pragma once

#include <algorithm>
#include <functional>
#include <vector>

// Traversals of trees with any node type. `children` returns the children of a node, in order.
namespace engine::data {

// Visits each node before its children, starting with the root.
template <class T, class Children>
std::vector<T> AsDFS(const T& head, const Children& children)
{
    std::vector<T> nodes{head};
    for (const T& child : children(head))
        std::ranges::move(AsDFS<T>(child, children), std::back_inserter(nodes));
    return nodes;
}

// Visits level by level, starting with the root.
template <class T, class Children>
std::vector<T> AsBFS(const T& head, const Children& children)
{
    std::vector<T> nodes{head};
    for (size_t i = 0; i < nodes.size(); ++i)
        std::ranges::copy(children(T(nodes[i])), std::back_inserter(nodes));
    return nodes;
}

// Leaves out the root: first its children, then the descendants of each of them.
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
