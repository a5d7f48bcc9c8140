#pragma once

#include "platform/gui/Messages.h"
#include "platform/system/Resources.h"

#include <string_view>
#include <vector>

namespace qor::gui {

// Letters and digits are their upper-case ASCII codes.
inline constexpr int VK_LBUTTON = 0x01, VK_RBUTTON = 0x02, VK_CANCEL = 0x03, VK_MBUTTON = 0x04, VK_BACK = 0x08,
                     VK_TAB = 0x09, VK_CLEAR = 0x0C, VK_RETURN = 0x0D, VK_SHIFT = 0x10, VK_CONTROL = 0x11,
                     VK_MENU = 0x12, VK_PAUSE = 0x13, VK_CAPITAL = 0x14, VK_ESCAPE = 0x1B, VK_SPACE = 0x20,
                     VK_PRIOR = 0x21, VK_NEXT = 0x22, VK_END = 0x23, VK_HOME = 0x24, VK_LEFT = 0x25, VK_UP = 0x26,
                     VK_RIGHT = 0x27, VK_DOWN = 0x28, VK_INSERT = 0x2D, VK_DELETE = 0x2E, VK_APPS = 0x5D;
inline constexpr int VK_NUMPAD0 = 0x60, VK_MULTIPLY = 0x6A, VK_ADD = 0x6B, VK_SUBTRACT = 0x6D, VK_DECIMAL = 0x6E,
                     VK_DIVIDE = 0x6F;
inline constexpr int VK_F1 = 0x70, VK_F2 = 0x71, VK_F3 = 0x72, VK_F4 = 0x73, VK_F5 = 0x74, VK_F6 = 0x75, VK_F7 = 0x76,
                     VK_F8 = 0x77, VK_F9 = 0x78, VK_F10 = 0x79, VK_F11 = 0x7A, VK_F12 = 0x7B;
inline constexpr int VK_OEM_1 = 0xBA, VK_OEM_PLUS = 0xBB, VK_OEM_COMMA = 0xBC, VK_OEM_MINUS = 0xBD,
                     VK_OEM_PERIOD = 0xBE, VK_OEM_2 = 0xBF, VK_OEM_3 = 0xC0, VK_OEM_4 = 0xDB, VK_OEM_5 = 0xDC,
                     VK_OEM_6 = 0xDD, VK_OEM_7 = 0xDE, VK_OEM_8 = 0xDF;

struct TShiftState
{
    bool Shift = false;
    bool Ctrl = false;
    bool Alt = false;

    bool Any() const { return Shift || Ctrl || Alt; }
    bool operator==(const TShiftState&) const = default;
};

/// Negative while the key or mouse button was down at the time of the last message taken from the queue.
int GetKeyState(int key);
TShiftState GetShiftState();

/// Negative while the key or mouse button is down now.
int GetAsyncKeyState(int key);

/// Whether the character is the one that "&" marks in the caption.
bool IsAccel(int character, std::string_view caption);

struct TAccelerator
{
    int Key = 0;
    TShiftState Modifiers;
    int Command = 0;
    bool IsCharacter = false; ///< `Key` is the code of a WM_CHAR, not a virtual key
};

/// Tables live as long as the process.
using HACCEL = const std::vector<TAccelerator>*;

/// Null when the module has no such table.
HACCEL LoadAccelerators(system::HMODULE module, const system::TResourceId& name);

/// Sends the window the command of a matching key. A command that the window's menu has greyed is swallowed.
bool TranslateAccelerator(HWND window, HACCEL table, const MSG& message);

} // namespace qor::gui
