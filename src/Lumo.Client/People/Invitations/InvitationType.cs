namespace Lumo;

/// <summary>Where friends are invited to.</summary>
public enum InvitationType { World, FreedomShoot, None }
