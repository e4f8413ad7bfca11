/*
 * Draws many rectangles with one call, from a buffer with one record for each. The constructor
 * fixes the layout of a record, and Draw copies the records and draws them. The caller must have
 * put the shader to use before, as Draw does not.
 */
#include "stage/draw/Instances.h"

#include "stage/draw/Graphics.h"
#include "stage/draw/Texture.h"

#include <epoxy/gl.h>

// Two inputs make records of 32 bytes, the second input starting at byte 16.
Instances::Instances(std::string_view corners, std::string_view colors, int inputs)
    : shader(corners, colors), recordSize(static_cast<size_t>(inputs) * 4 * sizeof(float))
{
    glGenVertexArrays(1, &array);
    glGenBuffers(1, &buffer);
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    for (GLuint i = 0; i < static_cast<GLuint>(inputs); ++i) {
        glEnableVertexAttribArray(i);
        glVertexAttribPointer(i, 4, GL_FLOAT, false, static_cast<GLsizei>(recordSize),
                              reinterpret_cast<const void*>(i * 4 * sizeof(float)));
        // Moves on once per thing instead of once per corner, so all four corners read the same
        // record.
        glVertexAttribDivisor(i, 1);
    }
}

Instances::~Instances()
{
    if (!Graphics::IsOn()) return;
    glDeleteVertexArrays(1, &array);
    glDeleteBuffers(1, &buffer);
}

void Instances::Draw(const void* records, size_t count, size_t room, const Texture& page)
{
    if (count == 0) return;
    const auto bytes = static_cast<GLsizeiptr>(count * recordSize);
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    // count must not exceed room, or the copy would not fit the buffer.
    if (std::exchange(roomOnCard, room) != room)
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(room * recordSize), nullptr, GL_STREAM_DRAW);
    glBufferSubData(GL_ARRAY_BUFFER, 0, bytes, records);
    glBindTexture(GL_TEXTURE_2D, page.Id());
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, static_cast<GLsizei>(count));
    ++Graphics::work.draws;
    Graphics::work.bytes += static_cast<size_t>(bytes);
}
