// What vxmldll.dll exports. Texts are in code page 1252; a returned one is valid until the thread's next
// call. Entities other than the five of XML itself are never expanded.
#pragma once

#include <cstddef>

struct VxmlDocument;
struct VxmlElement;

extern "C" {

VxmlDocument* VxmlCreate();
void VxmlFree(VxmlDocument* document);
const char* VxmlParse(VxmlDocument* document, const char* bytes, size_t size); // null, or what is wrong
const char* VxmlWrite(VxmlDocument* document); // the whole file, in UTF-8

// Walking; null where there is no such element. Without a name any element will do.
VxmlElement* VxmlTop(VxmlDocument* document); // stands above the outermost element
VxmlElement* VxmlFirstChild(VxmlElement* element, const char* name);
VxmlElement* VxmlNextSibling(VxmlElement* element, const char* name);
const char* VxmlName(VxmlElement* element);
int VxmlLine(
    VxmlDocument* document, VxmlElement* element); // of the parsed file, from 1; 0 when it isn't known

// Whether the document has comments, elements or attributes (by parent and name) that the other lacks.
bool VxmlHasMore(VxmlDocument* document, VxmlDocument* other);

const char* VxmlGetAttribute(VxmlElement* element, const char* name); // null when it has none
const char* VxmlGetText(VxmlElement* element);

VxmlElement* VxmlAddChild(VxmlElement* element, const char* name);
void VxmlSetAttribute(VxmlElement* element, const char* name, const char* value);
void VxmlSetText(VxmlElement* element, const char* text);
}
