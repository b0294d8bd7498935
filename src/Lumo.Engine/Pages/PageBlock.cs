namespace Lumo.Engine;

enum PageBlockKind { Paragraph, Title, Heading, Item, TableRow, Picture }

/// <summary>One thing that stands below the other on a page.</summary>
/// <param name="Texts">With label tags: one, the cells of a row, or marker and words of an item. A picture's address.</param>
/// <param name="Depth">How many lists lie around it.</param>
sealed record PageBlock(PageBlockKind Kind, string[] Texts, int Depth = 0);
