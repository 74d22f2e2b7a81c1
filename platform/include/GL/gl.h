// Flat OpenGL 1.1: coloured and textured triangles and lines, without depth and without rotation.
#pragma once

#include <GL/wgl.h>

#pragma GCC visibility push(default)

using GLenum = unsigned;
using GLbitfield = unsigned;
using GLint = int;
using GLuint = unsigned;
using GLsizei = int;
using GLubyte = unsigned char;
using GLfloat = float;
using GLdouble = double;

enum : GLenum {
    GL_LINES = 0x0001,
    GL_TRIANGLES = 0x0004,

    GL_DEPTH_BUFFER_BIT = 0x0100,
    GL_COLOR_BUFFER_BIT = 0x4000,

    GL_ZERO = 0,
    GL_ONE = 1,
    GL_SRC_ALPHA = 0x0302,
    GL_ONE_MINUS_SRC_ALPHA = 0x0303,

    GL_LINE_SMOOTH = 0x0B20,
    GL_DEPTH_TEST = 0x0B71,
    GL_BLEND = 0x0BE2,
    GL_TEXTURE_2D = 0x0DE1,

    GL_MODELVIEW = 0x1700,
    GL_PROJECTION = 0x1701,

    GL_UNSIGNED_BYTE = 0x1401,
    GL_RGB = 0x1907,
    GL_RGBA = 0x1908,
    GL_LUMINANCE_ALPHA = 0x190A,

    GL_REPLACE = 0x1E01,
    GL_MODULATE = 0x2100,
    GL_TEXTURE_ENV_MODE = 0x2200,
    GL_TEXTURE_ENV = 0x2300,

    GL_NEAREST = 0x2600,
    GL_LINEAR = 0x2601,
    GL_NEAREST_MIPMAP_LINEAR = 0x2702,
    GL_LINEAR_MIPMAP_LINEAR = 0x2703,
    GL_TEXTURE_MAG_FILTER = 0x2800,
    GL_TEXTURE_MIN_FILTER = 0x2801,
    GL_TEXTURE_WRAP_S = 0x2802,
    GL_TEXTURE_WRAP_T = 0x2803,
    GL_CLAMP = 0x2900,
    GL_REPEAT = 0x2901,
};

// All of these do nothing on a thread without a current context.
void glViewport(GLint x, GLint y, GLsizei width, GLsizei height);
void glMatrixMode(GLenum mode);
void glLoadIdentity();
void glOrtho(GLdouble left, GLdouble right, GLdouble bottom, GLdouble top, GLdouble front, GLdouble back);
void glScalef(GLfloat x, GLfloat y, GLfloat z);
void glTranslatef(GLfloat x, GLfloat y, GLfloat z);

void glEnable(GLenum capability);
void glDisable(GLenum capability);
void glBlendFunc(GLenum source, GLenum destination);
void glTexEnvi(GLenum target, GLenum name, GLint value);

void glGenTextures(GLsizei count, GLuint* names);
void glBindTexture(GLenum target, GLuint name);
void glTexParameteri(GLenum target, GLenum name, GLint value);
void glTexImage2D(GLenum target, GLint level, GLint internalFormat, GLsizei width, GLsizei height,
    GLint border, GLenum format, GLenum type, const void* pixels);

void glClear(GLbitfield buffers);
void glBegin(GLenum primitive);
void glColor3f(GLfloat red, GLfloat green, GLfloat blue);
void glColor4f(GLfloat red, GLfloat green, GLfloat blue, GLfloat alpha);
void glTexCoord2f(GLfloat s, GLfloat t);
void glVertex2f(GLfloat x, GLfloat y);
void glEnd();
void glFlush();

#pragma GCC visibility pop
