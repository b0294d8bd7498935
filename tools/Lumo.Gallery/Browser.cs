namespace Lumo.Gallery;

/// <summary>
/// The gallery's window: goes through the screens by key and shows the present one anew when a file is saved.
/// </summary>
sealed class Browser : Component
{
    IReadOnlyList<GalleryScreen> _screens = [];
    Func<SampleData> _readSamples;
    SampleData? _samples;
    SceneObject? _shown;
    Language _language;
    int _index;

    public void Open(IReadOnlyList<GalleryScreen> screens, Func<SampleData> readSamples) =>
        (_screens, _readSamples) = (screens, readSamples);

    protected override void OnEnabled() => Assets.SourceSaved += OnSaved;

    protected override void OnDisabled() => Assets.SourceSaved -= OnSaved;

    protected override void OnFrame()
    {
        var typing = Ui.Selected != null && Ui.Selected.Get<TextInput>() != null;
        var step = typing ? 0 : (Input.KeyDown(Key.Right) ? 1 : 0) - (Input.KeyDown(Key.Left) ? 1 : 0);
        var translate = !typing && Input.KeyDown(Key.L);
        if (step == 0 && !translate && _samples != null) return;

        _index = (_index + step + _screens.Count) % _screens.Count;
        if (translate) _language = _language == Language.English ? Language.Chinese : Language.English;
        _samples ??= _readSamples();
        _samples.Language = _language;
        DestroyNow(_shown);
        (_shown, var layers) = GalleryRun.Show(_screens[_index], _samples);
        Ui.UpdateCanvases();
        Console.WriteLine(string.Join("\n  ", layers.SelectMany(PictureCheck.Findings).Prepend(_screens[_index].Name)));
    }

    void OnSaved(string path) => _samples = null;
}
