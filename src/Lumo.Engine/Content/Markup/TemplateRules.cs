/*
 * Reports template mistakes as faults without stopping the load. Check first looks at the
 * attributes of the whole tree, then at list rows, and last compares the built root component's
 * fields with the element names. That last part reads live field values, so it belongs after
 * NameBinder.Bind.
 */
namespace Lumo.Engine;

/// <summary>Rules for templates that load all the same when they are broken, and so are only checked.</summary>
internal static class TemplateRules
{
    public static void Check(
        TemplateElement root, string folder, StyleSheet style, Func<string, bool>? knowsKey, Faults faults)
    {
        var tree = root.Tree();
        foreach (var attribute in tree.SelectMany(element => element.Attributes))
        {
            var words = attribute.Name == "Text" ? ValueText.Words(attribute.Value) : [];
            // Words without letters, such as "12", pass.
            if (words.Any(word => word.Any(char.IsLetter) && !style.ProperNames.Contains(word)))
                faults.Add(attribute.Source, $"Text=\"{attribute.Value}\": words belong in the texts; write Key.");
            // Without knowsKey the comparison is null == false, which is not true, so keys go
            // unchecked.
            if (attribute.Name is "Key" or "Hint" && knowsKey?.Invoke(attribute.Value) == false)
                faults.Add(attribute.Source, $"There is no text \"{attribute.Value}\".");
        }

        // Tree leaves out Uses, so they are added here.
        var namesTemplate = tree.Concat(tree.SelectMany(element => element.Uses))
            .Any(element => element.Attributes.Exists(attribute => attribute.Value.StartsWith('@')));
        if (!namesTemplate && tree.Find(element => element.Tag == "Scroller") is { } list)
            faults.Add(root.Source, $"The list {list.Name} has no row template: no field names one with \"@\".");

        if (root.Object == null || folder is not ("UIPanels" or "UIPopupPanels" or "UIDialogs" or "UICells")) return;
        // The component whose class is named like the root's tag owns the fields.
        var own = root.Object.Components.Find(component => component.GetType().Name == root.Tag);
        if (own == null) return;

        foreach (var field in NameBinder.Unbound(own).Except(ValueText.Words(root["Optional"] ?? "")))
        {
            faults.Add(root.Source,
                $"Nothing binds {root.Tag}.{field}: name an object so, or list the field under Optional.");
        }

        if (root["UniqueNames"] != "true") return;
        var fields = StoredMember.Of(own.GetType());
        var bound = tree.Where(element => fields.GetValueOrDefault(element.Name)?.Field is { IsPublic: true });
        // The first of each name is kept; three alike give two faults.
        foreach (var twin in bound.GroupBy(e => e.Name).SelectMany(same => same.Skip(1)))
            faults.Add(twin.Source, $"A second object is named like the field {root.Tag}.{twin.Name}.");
    }
}
