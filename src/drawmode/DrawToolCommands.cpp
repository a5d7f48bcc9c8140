#include "drawmode/DrawToolCommands.h"
