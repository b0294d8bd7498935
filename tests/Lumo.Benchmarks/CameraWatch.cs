using System.Diagnostics;

namespace Lumo.Benchmarks;

/// <summary>Measures every picture of a camera inside the running frames, until the driver has finished it.</summary>
sealed class CameraWatch : IDisposable
{
    long _start, _bytes;
    TimeSpan _used;

    public CameraWatch()
    {
        Camera.BeforeRender += Begin;
        Camera.AfterRender += End;
    }

    /// <summary>Milliseconds on the clock.</summary>
    public List<double> Times { get; } = [];

    /// <summary>Milliseconds of processor time of all threads; other programs disturb it less than the clock.</summary>
    public List<double> Work { get; } = [];

    public long Allocated { get; private set; }

    public void Reset()
    {
        Times.Clear();
        Work.Clear();
        Allocated = 0;
    }

    public void Dispose()
    {
        Camera.BeforeRender -= Begin;
        Camera.AfterRender -= End;
    }

    void Begin(Camera camera) => (_used, _bytes, _start) =
        (Environment.CpuUsage.TotalTime, GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());

    void End(Camera camera)
    {
        Display.Gl.Finish();
        Allocated += GC.GetAllocatedBytesForCurrentThread() - _bytes;
        Times.Add(Stopwatch.GetElapsedTime(_start).TotalMilliseconds);
        Work.Add((Environment.CpuUsage.TotalTime - _used).TotalMilliseconds);
    }
}
