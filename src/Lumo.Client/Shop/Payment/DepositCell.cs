namespace Lumo.App.Payment;

public delegate void DepositCallback(string channel);

/// <summary>A way of paying, as the template names it.</summary>
public class DepositCellData
{
    /// <summary>The key of its text.</summary>
    public string name = "";

    /// <summary>The key of the channel.</summary>
    public string paymentType = "";

    public Sprite icon;

    /// <summary>Chosen from the start.</summary>
    public bool isOn;
}

public class DepositCell : Component
{
    public Image icon;
    public Label nameText;
    public Toggle toggle;

    public void SetData(DepositCellData data, DepositCallback depositCallback)
    {
        (icon.Sprite, nameText.Text) = (data.icon, Locale.GetText(data.name));
        toggle.Changed.Clear();
        toggle.Changed.Add(on =>
        {
            if (on) depositCallback(data.paymentType);
        });
    }
}
