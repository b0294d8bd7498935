namespace Lumo.App.Panel;

/// <summary>The templates of one folder, each loaded and prepared once.</summary>
sealed class PanelTemplates<T>(string folder, Action<T> prepare) where T : Component
{
    static readonly Vector3 OutOfSight = new(10000, 10000, 0);

    readonly Dictionary<string, T> _loaded = [];

    public T? Load(string name)
    {
        if (_loaded.TryGetValue(name, out var template) && template != null) return template;

        template = Assets.Load<T>($"{folder}/{name}");
        if (template == null)
        {
            EngineLog.Warn($"Panel not found: {name}");
            return null;
        }

        Add(name, template);
        return template;
    }

    /// <summary>Reads a template beside the running frames, so that opening it need not.</summary>
    public async Task Prepare(string name)
    {
        await Assets.LoadAsync<T>($"{folder}/{name}");
        Load(name);
    }

    public void Add(string name, T template)
    {
        prepare(template);
        _loaded[name] = template;
    }

    /// <summary>
    /// An active copy, in front of its siblings but out of sight until its entrance places it. Tells the user when
    /// there is none.
    /// </summary>
    public T? Create(string name, Node root)
    {
        var template = Load(name);
        if (template == null)
        {
            EngineLog.Warn($"Panel not found: {name}");
            UIDialogManager.Instance.ToastNotAvailable();
            return null;
        }

        var panel = EngineObject.Copy(template, OutOfSight, Quaternion.Identity, root);
        panel.Node.MoveLast();
        panel.Object.Active = true;
        return panel;
    }
}
