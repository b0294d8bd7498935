/*
 * Shows one tab of a TabScrollController and tells it when the user turns the toggle on.
 */
namespace Lumo.App.CreatePanel;

public class TabCell : ListCell
{
    public Label icon_name;
    public Toggle toggle;

    TabData _tab;
    TabScrollController _strip;

    /// <summary>The toggle is being set to what holds already.</summary>
    bool _binding;

    public void SetData(TabData tab, TabScrollController strip, bool chosen)
    {
        (_tab, _strip) = (tab, strip);
        icon_name.Text = tab.secondaryCategory;
        (_binding, toggle.IsOn, _binding) = (true, chosen, false);
    }

    protected override void OnCreated() => toggle.Changed.Add(on =>
    {
        // The tuple in SetData assigns from left to right, so _binding is true just while IsOn is
        // set, and binding a cell chooses nothing.
        if (on && !_binding) _strip.Choose(_tab, DataIndex);
    });
}
