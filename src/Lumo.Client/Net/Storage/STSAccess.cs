namespace Lumo;

/// <summary>The short-lived credentials of one upload. Never logged, never stored.</summary>
public class STSAccess
{
    public string? accessKeyId, accessKeySecret, securityToken;
}
