using Microsoft.Extensions.Time.Testing;

namespace Lumo.Testing;

/// <summary>
/// The time of backend and connections in a test: it goes on with the frames that leave them some. So their countdowns
/// neither keep a quick machine waiting nor run out early on a busy one.
/// </summary>
public sealed class FrameTime : FakeTimeProvider
{
    public FrameTime(EngineOptions options) : base(DateTimeOffset.UtcNow)
    {
        SetLocalTimeZone(TimeZoneInfo.Local);
        (options.Time, options.Resting) = (this, passed => ThreadPool.QueueUserWorkItem(_ => Advance(passed)));
    }
}
