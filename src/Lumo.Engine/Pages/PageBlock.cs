namespace Lumo.Engine;

enum PageBlockKind { Paragraph, Title, Heading, Item, TableRow, Picture }

/// <summary>One thing that stands below the other on a page.</summary>
/// <param name="Texts">One text, a row's cells, an item's marker and words, or a picture's address.</param>
/// <param name="Depth">How many lists lie around it.</param>
sealed record PageBlock(PageBlockKind Kind, string[] Texts, int Depth = 0);
