#include "platform/gui/desktop/ForeignWindows.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <span>
#include <string>
#include <xcb/xcb.h>

namespace qor::gui {

namespace {

template <typename Reply>
auto Owned(Reply* reply)
{
    return std::unique_ptr<Reply, decltype(&std::free)>(reply, std::free);
}

/// The property holds the names of instance and class, each ended by a zero.
bool HasClass(xcb_connection_t* connection, xcb_window_t window, std::string_view className)
{
    constexpr int MaxWords = 256;
    const auto request = xcb_get_property(connection, false, window, XCB_ATOM_WM_CLASS, XCB_ATOM_STRING, 0, MaxWords);
    const auto reply = Owned(xcb_get_property_reply(connection, request, nullptr));
    if (!reply)
        return false;
    const std::string_view names(static_cast<const char*>(xcb_get_property_value(reply.get())),
                                 xcb_get_property_value_length(reply.get()));
    return names.ends_with('\0' + std::string(className) + '\0');
}

bool HasDescendantOfClass(xcb_connection_t* connection, xcb_window_t parent, std::string_view className)
{
    const auto tree = Owned(xcb_query_tree_reply(connection, xcb_query_tree(connection, parent), nullptr));
    if (!tree)
        return false;
    const std::span children(xcb_query_tree_children(tree.get()), xcb_query_tree_children_length(tree.get()));
    return std::ranges::any_of(children, [&](xcb_window_t child) {
        return HasClass(connection, child, className) || HasDescendantOfClass(connection, child, className);
    });
}

} // namespace

bool DesktopHasWindowOfClass(std::string_view className)
{
    const std::unique_ptr<xcb_connection_t, decltype(&xcb_disconnect)> connection(xcb_connect(nullptr, nullptr),
                                                                                  xcb_disconnect);
    if (xcb_connection_has_error(connection.get()))
        return false;
    const xcb_window_t root = xcb_setup_roots_iterator(xcb_get_setup(connection.get())).data->root;
    return HasDescendantOfClass(connection.get(), root, className);
}

} // namespace qor::gui
