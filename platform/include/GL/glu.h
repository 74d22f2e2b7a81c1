#pragma once

#include <GL/gl.h>

#pragma GCC visibility push(default)

enum : GLenum { GLU_INVALID_VALUE = 100901 };

// 0 for success.
GLint gluBuild2DMipmaps(GLenum target, GLint internalFormat, GLsizei width, GLsizei height, GLenum format,
    GLenum type, const void* pixels);

#pragma GCC visibility pop
