#pragma once

// Both commands take the one text that is selected and draw the structure under it. Without such a text they ask for
// one, and the user places the structure.
namespace qor::shell {

class TExtEditHandler;

void StructureFromSmiles(TExtEditHandler& handler);
void StructureFromName(TExtEditHandler& handler);

} // namespace qor::shell
