// Hands the clipboard over to the desktop's clipboard manager. Qt would when its application object ends, which ours
// never does.

#include "platform/gui/Clipboard.h"
#include "platform/gui/Screen.h"
#include "platform/gui/toolkit/Toolkit.h"

#include <QCoreApplication>
#include <QDeadlineTimer>

#include <poll.h>
#include <xcb/xcb.h>

namespace qor::gui {
namespace {

constexpr int PatienceMilliseconds = 5000;
constexpr int PollMilliseconds = 2;

template <typename Reply>
auto Own(Reply* reply)
{
    return std::unique_ptr<Reply, decltype(&std::free)>(reply, std::free);
}

xcb_atom_t AtomNamed(xcb_connection_t* connection, std::string_view name)
{
    const auto request = xcb_intern_atom(connection, false, static_cast<std::uint16_t>(name.size()), name.data());
    const auto reply = Own(xcb_intern_atom_reply(connection, request, nullptr));
    return reply ? reply->atom : xcb_atom_t{XCB_ATOM_NONE};
}

/// The server answers at once when there is no manager.
void AskManagerToSave(xcb_connection_t* connection)
{
    const xcb_window_t root = xcb_setup_roots_iterator(xcb_get_setup(connection)).data->root;
    const xcb_window_t window = xcb_generate_id(connection);
    xcb_create_window(connection, 0, window, root, 0, 0, 1, 1, 0, XCB_WINDOW_CLASS_INPUT_ONLY, XCB_COPY_FROM_PARENT, 0,
                      nullptr);
    xcb_convert_selection(connection, window, AtomNamed(connection, "CLIPBOARD_MANAGER"),
                          AtomNamed(connection, "SAVE_TARGETS"), XCB_ATOM_NONE, XCB_CURRENT_TIME);
    xcb_flush(connection);
}

} // namespace

void FlushClipboard()
{
    if (!HasDisplay() || !OwnsClipboard())
        return;
    const std::unique_ptr<xcb_connection_t, decltype(&xcb_disconnect)> connection(xcb_connect(nullptr, nullptr),
                                                                                  xcb_disconnect);
    if (xcb_connection_has_error(connection.get()))
        return;
    AskManagerToSave(connection.get());

    // Qt serves the manager's requests; the only event of this connection is its answer.
    pollfd answer{xcb_get_file_descriptor(connection.get()), POLLIN, 0};
    const QDeadlineTimer deadline(PatienceMilliseconds);
    while (!Own(xcb_poll_for_event(connection.get())) && !deadline.hasExpired()) {
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
        poll(&answer, 1, PollMilliseconds);
    }
}

} // namespace qor::gui
