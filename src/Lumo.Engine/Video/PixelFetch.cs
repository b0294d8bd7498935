using Silk.NET.OpenGL;

namespace Lumo.Engine;

/// <summary>Fetches the pixels of a target while drawing goes on.</summary>
sealed unsafe class PixelFetch : IDisposable
{
    uint _buffer;
    int _size;

    /// <summary>Pixels are on their way.</summary>
    public bool Asked { get; private set; }

    public void Ask(RenderTexture target)
    {
        if (!Display.HasGraphics) return;
        var (gl, size) = (Display.Gl, target.Width * target.Height * 4);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target.Framebuffer);
        Bind(gl, size);
        gl.ReadPixels(0, 0, (uint)target.Width, (uint)target.Height, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        Asked = true;
    }

    /// <summary>Waits for them if it must. Rows from the bottom; the buffer must have their size.</summary>
    public void Take(Span<byte> rgba)
    {
        Asked = false;
        var gl = Display.Gl;
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, _buffer);
        var pixels = gl.MapBufferRange(BufferTargetARB.PixelPackBuffer, 0, (nuint)_size, MapBufferAccessMask.ReadBit);
        if (pixels != null) new ReadOnlySpan<byte>(pixels, Math.Min(_size, rgba.Length)).CopyTo(rgba);
        gl.UnmapBuffer(BufferTargetARB.PixelPackBuffer);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
    }

    public void Dispose()
    {
        if (_buffer != 0) Display.Gl.DeleteBuffer(_buffer);
        (_buffer, Asked) = (0, false);
    }

    void Bind(GL gl, int size)
    {
        if (_buffer == 0) _buffer = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, _buffer);
        if (_size == size) return;
        gl.BufferData(BufferTargetARB.PixelPackBuffer, (nuint)size, null, BufferUsageARB.StreamRead);
        _size = size;
    }
}
