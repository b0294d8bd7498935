using Silk.NET.OpenGL;

namespace Lumo.Engine;

/// <summary>Corners and the numbers of triangles in the driver.</summary>
sealed class CornerBuffers
{
    readonly uint _array, _corners, _indices;

    public CornerBuffers()
    {
        var gl = Display.Gl;
        (_array, _corners, _indices) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        gl.BindVertexArray(_array);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _corners);
        Corner.Describe(gl);
        gl.BindVertexArray(0);
    }

    public void Bind() => Display.Gl.BindVertexArray(_array);

    /// <summary>Leaves them bound.</summary>
    public void Fill(ReadOnlySpan<Corner> corners, ReadOnlySpan<int> indices, BufferUsageARB usage)
    {
        var gl = Display.Gl;
        Bind();
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _corners);
        gl.BufferData(BufferTargetARB.ArrayBuffer, corners, usage);
        gl.BufferData(BufferTargetARB.ElementArrayBuffer, indices, usage);
    }

    public void Delete()
    {
        Display.Gl.DeleteVertexArray(_array);
        Display.Gl.DeleteBuffers([_corners, _indices]);
    }
}
