namespace Lumo;

/// <summary>Pixels on their way back from the graphics chip.</summary>
public interface IReadbackRequest
{
    bool Done { get; }

    void Update();
}

/// <summary>Advances the open readback requests when it is told to.</summary>
public class AsyncGPUReadbackPluginUpdater : MonoSingleton<AsyncGPUReadbackPluginUpdater>
{
    readonly List<IReadbackRequest> _requests = [];

    public void AddRequest(IReadbackRequest request)
    {
        if (!_requests.Contains(request)) _requests.Add(request);
    }

    public void RemoveRequest(IReadbackRequest request) => _requests.Remove(request);

    public void DoUpdate()
    {
        using var _ = Scratch<IReadbackRequest>.Rent(out var open);
        open.AddRange(_requests);
        foreach (var request in open)
        {
            if (!request.Done) request.Update();
        }

        _requests.RemoveAll(static request => request.Done);
    }
}
