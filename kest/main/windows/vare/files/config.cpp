#include "kest/main/windows/vare/files/config.h"

int IBISloadConfig(Text, VARE_CONFIG*, bool) { return {}; }
int IBIScfgAlloc(Text, VARE_CONFIG*) { return {}; }
VARE_CONFIG* IBIScfgFree(VARE_CONFIG*) { return {}; }
bool IBIScfgGetBackground(const VARE_CONFIG*, COLORREF*) { return {}; }
const char* IBIScfgDefaultName(const VARE_CONFIG*) { return {}; }
VARE_LAYOUT* IBISfindConfig(Text, VARE_CONFIG*) { return {}; }
int IBIScfgIndexOf(Text, VARE_CONFIG*) { return {}; }
VARE_LAYOUT* IBIScfgCurrent(VARE_CONFIG*) { return {}; }
FilePointer IBISfopenSearch(Text, const char*) { return {}; }

VARE_CONFIG layoutEditorConfig;
