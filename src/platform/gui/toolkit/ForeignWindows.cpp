#include "platform/gui/toolkit/ForeignWindows.h"

#include "platform/gui/MessageQueue.h"
#include "platform/gui/Screen.h"
#include "platform/gui/Window.h"
#include "platform/gui/toolkit/Toolkit.h"
#include "platform/system/Folders.h"

#include <QDeadlineTimer>
#include <QSocketNotifier>

#include <fcntl.h>
#include <poll.h>
#include <sys/file.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <atomic>
#include <map>
#include <optional>

namespace qor::gui {
namespace {

constexpr std::uint32_t MostPrograms = 127;
constexpr int LongestWait = 5000;

struct TPacket
{
    TForeignRequest Request = TForeignRequest::Answer;
    std::uint32_t Sender = 0;
    std::uint32_t Serial = 0;
    HWND Window;
    std::uint64_t Message = 0;
    WPARAM WParam = 0;
    LPARAM LParam = 0; ///< in an answer, the result
};

struct TLink
{
    std::atomic<std::uint32_t> Number = 0;
    bool Opened = false;
    int Socket = -1;
    std::optional<QSocketNotifier> Notifier;
    std::uint32_t LastSerial = 0;
    std::map<std::uint32_t, std::optional<LRESULT>> Awaited;
};

TLink& Link()
{
    return Immortal<TLink>();
}

std::string SocketPath(std::uint32_t program)
{
    return system::RuntimeFolder() + "windows-" + std::to_string(program);
}

sockaddr_un AddressOf(std::uint32_t program)
{
    sockaddr_un address{AF_UNIX, {}};
    SocketPath(program).copy(address.sun_path, sizeof address.sun_path - 1);
    return address;
}

bool Transmit(std::uint32_t program, const TPacket& packet)
{
    const sockaddr_un address = AddressOf(program);
    return sendto(Link().Socket, &packet, sizeof packet, 0, reinterpret_cast<const sockaddr*>(&address),
                  sizeof address) > 0;
}

/// The layer's other messages carry addresses, which mean nothing to another process.
bool MayCross(unsigned message)
{
    const bool ofForms = message >= CM_DIALOGKEY && message <= CN_VSCROLL;
    return (message >= WM_USER && !ofForms) || (message >= WM_KEYFIRST && message <= WM_SYSCOMMAND) ||
           message == WM_CLOSE || message == WM_NULL;
}

LRESULT Serve(const TPacket& packet)
{
    const HWND window = packet.Window;
    const auto message = static_cast<unsigned>(packet.Message);
    if (IsForeignWindow(window) || !window || !MayCross(message))
        return 0;
    switch (packet.Request) {
    case TForeignRequest::Post:
        return PostMessage(window, message, packet.WParam, packet.LParam);
    case TForeignRequest::Send:
        return SendMessage(window, message, packet.WParam, packet.LParam);
    case TForeignRequest::Exists:
        return IsWindow(window);
    case TForeignRequest::IsVisible:
        return IsWindowVisible(window);
    case TForeignRequest::IsIconic:
        return IsIconic(window);
    case TForeignRequest::IsZoomed:
        return IsZoomed(window);
    case TForeignRequest::IsEnabled:
        return IsWindowEnabled(window);
    case TForeignRequest::Enable:
        return EnableWindow(window, packet.WParam);
    case TForeignRequest::Show:
        return ShowWindow(window, static_cast<int>(packet.WParam));
    case TForeignRequest::Foreground:
        return SetForegroundWindow(window);
    default:
        return 0;
    }
}

void Receive()
{
    auto& link = Link();
    for (TPacket packet; recv(link.Socket, &packet, sizeof packet, 0) == sizeof packet;) {
        if (packet.Request == TForeignRequest::Answer) {
            if (const auto found = link.Awaited.find(packet.Serial); found != link.Awaited.end())
                found->second = packet.LParam;
        } else if (const LRESULT result = Serve(packet); packet.Serial) {
            Transmit(packet.Sender, {.Serial = packet.Serial, .LParam = result});
        }
    }
}

/// The lock is held until the process ends, so a socket without one is left over from a dead program.
bool Claim(std::uint32_t program)
{
    const int lock = open((SocketPath(program) + ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, S_IRUSR | S_IWUSR);
    const sockaddr_un address = AddressOf(program);
    if (flock(lock, LOCK_EX | LOCK_NB) == 0 && address.sun_path == SocketPath(program)) {
        unlink(address.sun_path);
        if (bind(Link().Socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0)
            return true;
    }
    close(lock);
    return false;
}

} // namespace

std::uint32_t OwnProgramNumber()
{
    auto& link = Link();
    if (std::exchange(link.Opened, true) || system::RuntimeFolder().empty())
        return link.Number;
    EnsureToolkit();
    link.Socket = socket(AF_UNIX, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);

    // Starting at a number of its own keeps a program from answering to the handles of one that has just ended.
    for (std::uint32_t step = 0; step < MostPrograms && link.Number == 0; ++step)
        if (const std::uint32_t program = 1 + (getpid() + step) % MostPrograms; Claim(program))
            link.Number = program;
    if (link.Number)
        QObject::connect(&link.Notifier.emplace(link.Socket, QSocketNotifier::Read), &QSocketNotifier::activated,
                         Receive);
    return link.Number;
}

bool IsForeignWindow(HWND window)
{
    const std::uint32_t program = window.Value >> ProgramShift;
    return program != 0 && program != Link().Number;
}

LRESULT AskForeignWindow(TForeignRequest request, HWND window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto& link = Link();
    const std::uint32_t serial = ++link.LastSerial;
    if (!OwnProgramNumber() ||
        !Transmit(window.Value >> ProgramShift, {request, link.Number, serial, window, message, wParam, lParam}))
        return 0;
    const std::optional<LRESULT>& answer = link.Awaited[serial];
    const TScopeExit forget([&] { link.Awaited.erase(serial); });
    for (const QDeadlineTimer deadline(LongestWait); !answer && !deadline.hasExpired(); Receive()) {
        pollfd readable{link.Socket, POLLIN, 0};
        poll(&readable, 1, static_cast<int>(deadline.remainingTime()));
    }
    return answer.value_or(0);
}

bool PostToForeignWindow(HWND window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return OwnProgramNumber() && Transmit(window.Value >> ProgramShift,
                                          {TForeignRequest::Post, Link().Number, 0, window, message, wParam, lParam});
}

} // namespace qor::gui
