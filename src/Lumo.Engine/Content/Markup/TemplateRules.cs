namespace Lumo.Engine;

/// <summary>Rules for templates that load all the same when they are broken, and so are only checked.</summary>
internal static class TemplateRules
{
    public static void Check(TemplateElement root, string folder, StyleSheet style, Func<string, bool>? knowsKey, Faults faults)
    {
        var tree = root.Tree();
        foreach (var attribute in tree.SelectMany(element => element.Attributes))
        {
            if (attribute.Name == "Text" && ValueText.Words(attribute.Value).Any(word => word.Any(char.IsLetter) && !style.ProperNames.Contains(word)))
                faults.Add(attribute.Source, $"Text=\"{attribute.Value}\": words belong in the texts; write Key.");
            if (attribute.Name is "Key" or "Hint" && knowsKey?.Invoke(attribute.Value) == false)
                faults.Add(attribute.Source, $"There is no text \"{attribute.Value}\".");
        }

        if (root.Object == null || folder is not ("UIPanels" or "UIPopupPanels" or "UIDialogs" or "UICells")) return;
        var own = root.Object.Components.Find(component => component.GetType().Name == root.Tag);
        if (own == null) return;

        foreach (var field in NameBinder.Unbound(own).Except(ValueText.Words(root["Optional"] ?? "")))
            faults.Add(root.Source, $"Nothing binds {root.Tag}.{field}: name an object so, or list the field under Optional.");

        if (root["UniqueNames"] != "true") return;
        var fields = StoredMember.Of(own.GetType());
        foreach (var twin in tree.Where(e => fields.GetValueOrDefault(e.Name)?.Field is { IsPublic: true }).GroupBy(e => e.Name).SelectMany(same => same.Skip(1)))
            faults.Add(twin.Source, $"A second object is named like the field {root.Tag}.{twin.Name}.");
    }
}
