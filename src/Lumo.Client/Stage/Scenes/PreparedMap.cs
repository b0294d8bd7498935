using Com.Orvin.Protobuf.World;
using Lumo.App.Produce;
using Lumo.AssetBundles;
using Lumo.World.Element;

namespace Lumo.App;

/// <summary>The scene, the music and the elements of a world map, fetched while the old stage still stands.</summary>
sealed class PreparedMap(ProduceAssetModel model)
{
    readonly Dictionary<string, MapElementData> _elements = [];
    Task<SoundClip?> _music = Task.FromResult<SoundClip?>(null);

    public ProduceAssetModel Model => model;

    public string Address => model.assetAddress ?? "";

    /// <summary>None until the scene is there, and once the stage has taken it over.</summary>
    public EngineObject? Scene { get; set; }

    /// <summary>By element key.</summary>
    public IReadOnlyDictionary<string, MapElementData> Elements => _elements;

    /// <summary>False without the scene. Missing music or elements keep nobody at home, and music may come later.</summary>
    public async Task<bool> Fetch(bool scene, IEnumerable<MapElement> elements, string music, CancellationToken stop)
    {
        if (music != "") _music = ProduceAudioManager.DownLoadMusicAsset(music);
        if (scene)
        {
            Scene = (await AssetManager.Instance.LoadAssetAsync<EngineObject>(Address, AssetLoadMode.Silent, stop)).asset;
            if (!Scene) return false;
            Scenes.Prepare(Address).Forget();
        }

        foreach (var element in elements) await Make(element, stop);
        return !stop.IsCancellationRequested;
    }

    /// <summary>Hands the music over, once it is there.</summary>
    public async Task<SoundClip?> TakeMusic()
    {
        var music = _music;
        _music = Task.FromResult<SoundClip?>(null);
        var clip = await music;
        clip.OrNull()?.Name = model.assetName ?? "";
        return clip;
    }

    /// <summary>Hands the elements over to the scene that shows them.</summary>
    public void GiveElementsTo(Produce3DScene scene)
    {
        scene.InitElements(_elements);
        _elements.Clear();
    }

    /// <summary>Nobody needs what is left of it.</summary>
    public void Drop()
    {
        foreach (var (component, _) in _elements.Values) AssetManager.Instance.DestroyInstance(component);
        _elements.Clear();
        AssetManager.Instance.DestroyInstance(Scene);
        Scene = null;
        DropMusic().Forget();

        async Task DropMusic() => EngineObject.Destroy(await TakeMusic());
    }

    async Task Make(MapElement element, CancellationToken stop)
    {
        if (element.IsStatic)
        {
            _elements[element.ElementKey] = new(null, element);
            return;
        }

        var made = await AssetManager.Instance.InstantiateAsync<MapElementComponent>(
            element.AssetName, App.Instance.assetLoadRoot, AssetLoadMode.Silent, stop);
        if (made.asset.OrNull() is { } component)
        {
            component.Object.Active = false;
            _elements[element.ElementKey] = new(component, element);
        }
        else if (!stop.IsCancellationRequested) EngineLog.Error($"PrepareWorldSceneAssets: {element.AssetName} load failed");
    }
}
