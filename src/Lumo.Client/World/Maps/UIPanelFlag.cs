namespace Lumo.App;

/// <summary>Where the map's own screen leads next.</summary>
public enum UIPanelFlag { None, ProducePublishPanel, WorldProfessionalPanel, InviteFriendsPanel }
