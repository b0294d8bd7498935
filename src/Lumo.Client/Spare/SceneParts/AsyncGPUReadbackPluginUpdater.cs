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
    readonly List<IReadbackRequest> requests = [];

    public void AddRequest(IReadbackRequest request)
    {
        if (!requests.Contains(request)) requests.Add(request);
    }

    public void RemoveRequest(IReadbackRequest request) => requests.Remove(request);

    public void DoUpdate()
    {
        using var _ = Scratch<IReadbackRequest>.Rent(out var open);
        open.AddRange(requests);
        foreach (var request in open)
        {
            if (!request.Done) request.Update();
        }

        requests.RemoveAll(static request => request.Done);
    }
}
