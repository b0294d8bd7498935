namespace Lumo.Server.Catalogue;

/// <summary>
/// How residents answer requests and invitations: yes, no, or never. The busy and the away cannot be invited.
/// </summary>
internal enum Manner { Friendly, Reserved, Silent, Busy, Away }
