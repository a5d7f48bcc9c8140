#include "platform/gui/Keyboard.h"
#include "platform/gui/toolkit/Input.h"
#include "platform/system/CodePages.h"

#include <QKeyEvent>

#include <map>

namespace qor::gui {
namespace {

int KeypadKey(int key)
{
    static const std::map<int, int> keys{{Qt::Key_Asterisk, VK_MULTIPLY}, {Qt::Key_Plus, VK_ADD},
                                         {Qt::Key_Minus, VK_SUBTRACT},    {Qt::Key_Period, VK_DECIMAL},
                                         {Qt::Key_Comma, VK_DECIMAL},     {Qt::Key_Slash, VK_DIVIDE}};
    if (key >= Qt::Key_0 && key <= Qt::Key_9)
        return VK_NUMPAD0 + key - Qt::Key_0;
    const auto found = keys.find(key);
    return found == keys.end() ? 0 : found->second;
}

int NamedKey(int key)
{
    static const std::map<int, int> keys{
        {Qt::Key_Backspace, VK_BACK}, {Qt::Key_Tab, VK_TAB},         {Qt::Key_Backtab, VK_TAB},
        {Qt::Key_Clear, VK_CLEAR},    {Qt::Key_Return, VK_RETURN},   {Qt::Key_Enter, VK_RETURN},
        {Qt::Key_Shift, VK_SHIFT},    {Qt::Key_Control, VK_CONTROL}, {Qt::Key_Alt, VK_MENU},
        {Qt::Key_Pause, VK_PAUSE},    {Qt::Key_Cancel, VK_CANCEL},   {Qt::Key_CapsLock, VK_CAPITAL},
        {Qt::Key_Escape, VK_ESCAPE},  {Qt::Key_Space, VK_SPACE},     {Qt::Key_PageUp, VK_PRIOR},
        {Qt::Key_PageDown, VK_NEXT},  {Qt::Key_End, VK_END},         {Qt::Key_Home, VK_HOME},
        {Qt::Key_Left, VK_LEFT},      {Qt::Key_Up, VK_UP},           {Qt::Key_Right, VK_RIGHT},
        {Qt::Key_Down, VK_DOWN},      {Qt::Key_Insert, VK_INSERT},   {Qt::Key_Delete, VK_DELETE},
        {Qt::Key_Menu, VK_APPS}};
    if (key >= Qt::Key_F1 && key <= Qt::Key_F12)
        return VK_F1 + key - Qt::Key_F1;
    const auto found = keys.find(key);
    return found == keys.end() ? 0 : found->second;
}

/// Qt names a sign by what it types, so both signs of a key of the US layout give that key.
int SignKey(int key)
{
    static const std::pair<std::string_view, int> keys[] = {
        {")", '0'},       {"!", '1'},          {"@", '2'},           {"#", '3'},           {"$", '4'},
        {"%", '5'},       {"^", '6'},          {"&", '7'},           {"*", '8'},           {"(", '9'},
        {";:", VK_OEM_1}, {"=+", VK_OEM_PLUS}, {",<", VK_OEM_COMMA}, {"-_", VK_OEM_MINUS}, {".>", VK_OEM_PERIOD},
        {"/?", VK_OEM_2}, {"`~", VK_OEM_3},    {"[{", VK_OEM_4},     {"\\|", VK_OEM_5},    {"]}", VK_OEM_6},
        {"'\"", VK_OEM_7}};
    for (const auto& [signs, code] : keys)
        if (key <= Qt::Key_AsciiTilde && signs.find(static_cast<char>(key)) != signs.npos)
            return code;
    return 0;
}

} // namespace

int VirtualKeyOf(const QKeyEvent& event)
{
    // Ctrl turns Pause into Break, for which Qt has no name.
    constexpr quint32 BreakKeysym = 0xFF6B;
    if (event.nativeVirtualKey() == BreakKeysym)
        return VK_CANCEL;
    const int key = event.key();
    if (const int code = event.modifiers() & Qt::KeypadModifier ? KeypadKey(key) : 0)
        return code;
    if ((key >= Qt::Key_0 && key <= Qt::Key_9) || (key >= Qt::Key_A && key <= Qt::Key_Z))
        return key;
    if (const int code = NamedKey(key))
        return code;
    if (const int code = SignKey(key))
        return code;
    return event.text().isEmpty() ? 0 : VK_OEM_8;
}

char CharacterOf(const QKeyEvent& event)
{
    const int key = event.key();
    if (event.modifiers() & Qt::ControlModifier) {
        const bool letter = key >= Qt::Key_A && key <= Qt::Key_Z && !(event.modifiers() & Qt::AltModifier);
        return letter ? static_cast<char>(key - Qt::Key_A + 1) : '\0';
    }
    if (key == Qt::Key_Backtab)
        return '\t';
    if (key == Qt::Key_Delete || event.text().size() != 1)
        return 0;
    return system::FromUnicode(event.text().front().unicode()).value_or(0);
}

} // namespace qor::gui
