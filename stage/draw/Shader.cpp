/*
 * Compiles and links a vertex and a fragment text into one program while constructing, so a Shader
 * that exists is ready for use. Uniforms are looked up by name at each Set.
 */
#include "stage/draw/Shader.h"

#include "base/Format.h"
#include "stage/draw/Graphics.h"

#include <epoxy/gl.h>

namespace {

constexpr std::string_view VERSION = "#version 330 core\n";

void Compile(GLuint program, GLenum kind, std::string_view text)
{
    const GLuint shader = glCreateShader(kind);
    // OpenGL reads both texts as one, with the version line in front, where it has to be. The
    // lengths go along because a string_view need not end in a zero.
    const char* texts[] = {VERSION.data(), text.data()};
    const GLint lengths[] = {static_cast<GLint>(VERSION.size()), static_cast<GLint>(text.size())};
    glShaderSource(shader, 2, texts, lengths);
    glCompileShader(shader);
    glAttachShader(program, shader);
    GLint done;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    char message[1024] = "";
    if (!done) glGetShaderInfoLog(shader, sizeof message, nullptr, message);
    glDeleteShader(shader); // lives on with its program
    if (!done) throw std::runtime_error(Format("A shader has a mistake: {0}", message));
}

} // namespace

Shader::Shader(std::string_view corners, std::string_view colors) : id(glCreateProgram())
{
    try {
        Compile(id, GL_VERTEX_SHADER, corners);
        Compile(id, GL_FRAGMENT_SHADER, colors);
        glLinkProgram(id);
        GLint done;
        glGetProgramiv(id, GL_LINK_STATUS, &done);
        char message[1024] = "";
        if (!done) glGetProgramInfoLog(id, sizeof message, nullptr, message);
        if (!done) throw std::runtime_error(Format("The two halves of a shader do not fit: {0}", message));
    } catch (...) {
        // No destructor runs for an object whose constructor throws, so the program is deleted
        // here.
        glDeleteProgram(id);
        throw;
    }
}

Shader::~Shader()
{
    if (Graphics::IsOn()) glDeleteProgram(id);
}

void Shader::Use() const { glUseProgram(id); }

void Shader::Set(const char* name, std::initializer_list<float> value) const
{
    using Setter = void (*)(GLint, GLsizei, const GLfloat*);
    const Setter setters[] = {glUniform1fv, glUniform2fv, glUniform3fv, glUniform4fv};
    // The count picks the function: {0.5, 0.25} has two numbers, so setters[1], glUniform2fv.
    // OpenGL ignores a name that the linked program does not use, as its location is -1.
    setters[value.size() - 1](glGetUniformLocation(id, name), 1, value.begin());
}

void Shader::Set(const char* name, int value) const { glUniform1i(glGetUniformLocation(id, name), value); }
