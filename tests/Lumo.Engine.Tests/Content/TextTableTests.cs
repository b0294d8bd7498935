namespace Lumo.Engine.Tests;

public class TextTableTests
{
    [Fact]
    public void Lines_keep_their_numbers_fields_and_options()
    {
        var text = "# Hats\r\n\r\ncap   | a|b | | 帽 | id=7 18=0.35 print=star 0.2 free=yes\r\nplain | x = y |";
        var lines = TextTable.Read(text, "hats.txt").ToList();

        Assert.Equal([3, 4], lines.Select(line => line.Number));
        Assert.Equal(["cap", "a|b", "", "帽"], lines[0].Fields[..4]);
        Assert.Equal((7, 0.35f, "star 0.2", true, 1),
            (lines[0].Int("id"), lines[0].Float("18"), lines[0]["print"], lines[0].Flag("free"),
                lines[0].Int("rarity", 1)));
        Assert.Equal(["plain", "x = y", ""], lines[1].Fields);
        Assert.Equal("hats.txt(4): 'id=' is missing", Assert.Throws<ContentFault>(() => lines[1].Int("id")).Message);
    }
}
