namespace Lumo.App.UI;

/// <summary>Fills a <see cref="FollowingScrollerController"/> that has no posts.</summary>
public class NoPeopleCell : ListCell;
