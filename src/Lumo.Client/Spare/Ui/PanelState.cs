namespace Lumo.App.Panel;

/// <summary>
/// What a user is doing, as a panel could announce it. The higher <see cref="power"/> outranks the lower.
/// </summary>
public class PanelState(PanelState.PanelType type, int power)
{
    public enum PanelType { online, role, produce_multi, produce_single, team, offline }

    public PanelType type = type;
    public int power = power;
    public string displayName = type.ToString();
    public Color displayColor = Color.White;
}

public class PanelState_OnLine() : PanelState(PanelType.online, 1);

public class PanelState_Role() : PanelState(PanelType.role, 2);

public class PanelState_ProduceSingle() : PanelState(PanelType.produce_single, 3);

public class PanelState_Team() : PanelState(PanelType.team, 4);

public class PanelState_ProduceMulti() : PanelState(PanelType.produce_multi, 5);

public class PanelState_OffLine() : PanelState(PanelType.offline, 0);
