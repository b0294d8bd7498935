using System.Text.Json;

namespace Lumo.Engine;

/// <summary>
/// Plays a file round and round: a JSON array of {time, data, neckData}, that is seconds in rising order, expression
/// weights, and the head's rotation as x, y, z, w.
/// </summary>
sealed class RecordedFace(string path) : StandInFace
{
    Take[] _takes = [];

    protected override bool Prepare()
    {
        try
        {
            _takes = JsonText.Read<Take[]>(File.ReadAllText(path)) ?? [];
            if (_takes.Length > 0 && Array.TrueForAll(_takes, take => take is { data: not null })) return true;
            EngineLog.Error($"The face recording {path} holds no samples, or an empty one.");
        }
        catch (Exception e) when (e is JsonException or ArgumentException || SafeFile.IsFileError(e))
        {
            EngineLog.Error($"The face recording {path} cannot be read: {e.Message}");
        }

        return false;
    }

    protected override (float[] Weights, Quaternion Head) At(float seconds)
    {
        var time = _takes[^1].time > 0 ? seconds % _takes[^1].time : 0;
        var take = Array.FindLast(_takes, take => take.time <= time) ?? _takes[0];
        return ([.. take.data], take.neckData);
    }

    sealed class Take
    {
        public float time = 0;
        public float[] data = [];
        public Quaternion neckData = Quaternion.Identity;
    }
}
