/*
 * Checks the XML templates: layout, reusable parts, the binding of fields and events, and the
 * reporting of faults. Most tests pass a template to Show, which stores it as "Shown" and returns
 * a laid-out copy, and then compare that copy with the expected result or with the template it
 * came from. Templates.Check is tested apart from this: it takes a name and returns its findings
 * as text, without a copy being made.
 */
namespace Lumo.Engine.Tests.Content;

public class TemplateTests : ContentTest
{
    /// <summary>
    /// Insets run left, top, right, bottom. The first case gives x 10, y 40, width 1000 - 10 - 30 =
    /// 960 and height 2000 - 20 - 40 = 1940. Two lengths mean sides, then top and bottom: 1000 - 2
    /// * 32 = 936. At the top right, x is 1000 - 32 - 100 = 868 and y is 2000 - 16 - 50 = 1934.
    /// Without At the box is centred, so x is 450 + 10 and y is 975 - 20. Anchors over half the
    /// width give 500 - 10 = 490.
    /// </summary>
    [Theory]
    [InlineData("""<Box At="fill"><Box Name="it" At="fill" Inset="10 20 30 40"/></Box>""", 10, 40, 960, 1940)]
    [InlineData("""<Box At="fill"><Box Name="it" At="bottom wide" Inset="l s" H="100"/></Box>""", 32, 16, 936, 100)]
    [InlineData("""<Box At="fill"><Box Name="it" At="topright" Inset="0 s l 0" W="100" H="50"/></Box>""",
        868, 1934, 100, 50)]
    [InlineData("""<Box At="fill"><Box Name="it" Inset="10 20 0 0" W="100" H="50"/></Box>""", 460, 955, 100, 50)]
    [InlineData("""<Box At="fill"><Box Name="it" Anchors="0 0 0.5 0" Pivot="0 0" Pos="5 6" Size="-10 70"/></Box>""",
        5, 6, 490, 70)]
    [InlineData("""
        <Box At="fill">
          <Box Name="it" At="bottomleft"><Box W="70" H="30"/><Box W="900" H="900" Measure="true"/></Box>
        </Box>
        """, 0, 0, 70, 30)]
    [InlineData("""
        <Column At="fill" Pad="l" Gap="s">
          <Box H="100"/><Box Name="it" H="fill"/><Box At="top" H="500"/>
        </Column>
        """, 32, 32, 936, 1820)]
    [InlineData("""<Column At="fill" Align="center"><Row Name="it" W="fit" MinW="400" H="50"/></Column>""",
        300, 1950, 400, 50)]
    [InlineData("""
        <Row At="bottom wide" H="200" Gap="s">
          <Box W="84" H="9"/><Box W="fill"/><Box Name="it" W="fill" H="100"/>
        </Row>
        """, 558, 50, 442, 100)]
    [InlineData("""<Grid At="fill" Cols="2" Gap="20 10" Cell="100 50"><Box Repeat="3"/><Box Name="it"/></Grid>""",
        120, 1890, 100, 50)]
    [InlineData("""
        <Scroll At="fill" Pad="s">
          <Button Style="primary"/><Button Name="it" Style="primary" H="60"/>
        </Scroll>
        """, 16, 1796, 968, 60)]
    public void Places(string xml, float x, float y, float width, float height)
    {
        var corners = new Vector3[4];
        Below(Show(xml), "it").Rect.Corners(corners);

        // Column: 2000 - 2 * 32 - 100 - 16 leaves 1820, as the child with At takes no room. Row:
        // 1000 - 84 - 2 * 16 = 884 is shared as 442 each, so x is 84 + 16 + 442 + 16 = 558. Grid:
        // the fourth cell is second in the second line, at x 100 + 20 and y 2000 - 50 - 10 - 50 =
        // 1890. Scroll: 2000 - 16 - 128 - 60 = 1796, where the written H of 60 beats the style's
        // 128.
        Assert.Equal(new RectF(x, y, width, height),
            new RectF(corners[0].X, corners[0].Y, corners[2].X - corners[0].X, corners[2].Y - corners[0].Y));
    }

    [Fact]
    public void Parts_take_parameters_children_and_attributes_of_their_user()
    {
        // title has no default, while note and count do. The dollar sign becomes the number of the
        // repetition, starting at 1.
        Write("resources/UIParts/Frame.xml", """
            <Box Params="title note=plain count=2" Name="{title}" Tag="own">
              <Box Name="{note}$" Repeat="{count}" If="{note}" Tag=".inner"/>
              <Box Name="inside"><Slot/></Box>
            </Box>
            """);
        Write("resources/UICells/Other.xml", """<Box Tag=".theirs"/>""");

        var root = Show(
            """<Box><Frame title="a" Tag="given"><Frame note="" Tag=".mine"><Put Of="Other"/></Frame></Frame></Box>""");

        var nodes = new List<Node>();
        root.AllInChildren(nodes);
        // The user's Tag replaces the part's own. A tag with a leading dot is completed with the
        // name of the template it is written in, so ".mine" belongs to Shown although it sits on a
        // Frame. The inner Frame has no title and is named after its part, and its note turns the
        // repeated box off.
        Assert.Equal(
            "a given, plain1 Frame/Template/inner, plain2 Frame/Template/inner, inside , "
            + "Frame Shown/Template/mine, inside , Other Other/Template/theirs",
            string.Join(", ", nodes.Skip(1).Select(node => $"{node.Name} {node.Object.Tag}")));
    }

    [Fact]
    public void Fields_take_values_records_and_references_that_point_into_each_copy()
    {
        Write("resources/UICells/SampleRow.xml", """<SampleRow owner="@Shown"/>""");

        var root = Show("""
            <SamplePanel tint="accent/50" pulse="loop 0 0, 2 1" wrap="Loop" _offset="1 s 3" picture="plus"
                         rowTemplate="@SampleRow" marks="dot*, b>x">
              <Use.SamplePanel><steps target="dot2" counts="1, 2"/><steps/><scores key="a" value="7"/></Use.SamplePanel>
              <Box Name="a"><Box Name="x"/><Box Name="dot1"/></Box>
              <Box Name="b"><Box Name="x" Tag="wanted"/><Image Name="dot2"/></Box>
            </SamplePanel>
            """);

        var panel = root.Get<SamplePanel>()!;
        // accent/50 is red at half alpha. The curve rises from 0 to 1 in 2 seconds and loops, so
        // 2.5 is half a second into the second round: 0.25. In the offset, s is the style's 16,
        // and seconds keeps the default of the class.
        Assert.Equal((new Color(1, 0, 0, 0.5f), 0.25f, Wrap.Loop, new Vector3(1, 16, 3), 2f),
            (panel.tint, panel.pulse.At(2.5f), panel.wrap, panel.Offset, panel.seconds));
        // The star collects dot1 and dot2 wherever they are, and b>x picks the x below b, not the
        // one below a.
        Assert.Equal([Below(root, "dot1"), Below(root, "dot2"), SceneObject.FindTag("wanted")!], panel.marks);
        Assert.Equal((2, Below(root, "dot2"), 2, 7),
            (panel.steps.Length, panel.steps[0].target.Object, panel.steps[0].counts[1], panel.scores["a"]));
        Assert.Same(Assets.Named<Sprite>("plus"), panel.picture);
        Assert.Same(Assets.Load<SampleRow>("UICells/SampleRow"), panel.rowTemplate);
        // A reference with @ leads to the template, not to the copy on screen. The two templates
        // point at each other, and that still loads.
        Assert.Same(Assets.Load<SamplePanel>("Shown"), panel.rowTemplate.owner);
    }

    [Fact]
    public void Objects_fill_the_nearest_fitting_field_of_their_name()
    {
        var root = Show("""
            <SamplePanel>
              <SampleRow><Button Name="save" Tag="inner" Icon="plus"/><Button Name="save" Tag="second"/></SampleRow>
              <Box Name="save" Tag="no button"/>
              <Box><SampleButton Name="save" Tag="outer" Style="primary" Active="false"/></Box>
              <Image Name="icon" Tag="written"/>
              <Box Name="tabs2"/><Box Name="tabs10"/><Box Name="tabs1"/>
            </SamplePanel>
            """);

        var panel = root.Get<SamplePanel>()!;
        // The row takes the first of its two save buttons. The panel passes over the box, which is
        // no button, and over those inside the row, and takes the outer one although it is
        // inactive.
        Assert.Equal(("inner", "outer", "written"),
            (root.InChildren<SampleRow>()!.save.Object.Tag, panel.save.Object.Tag, panel.icon.Object.Tag));
        // Written as 2, 10, 1 and sorted by number; sorting as text would put tabs10 before tabs2.
        Assert.Equal(["tabs1", "tabs2", "tabs10"], panel.tabs.Select(tab => tab.Name));
        Assert.Equal(new Color(1, 0, 0), Assert.IsType<SampleButton>(panel.save).Target!.Color);
    }

    [Fact]
    public void Events_call_the_copy_and_outlast_the_listeners_of_code()
    {
        var root = Show("""
            <SamplePanel Toggles="one">
              <Button Name="save" On.Clicked="Save; Pick 3; Send; hide a; show b"/>
              <Toggle Name="first" On="true" On.Changed="Switched"/><Toggle Name="second"><Box Name="on"/></Toggle>
              <Box Name="a"/><Box Name="b" Active="false"/>
            </SamplePanel>
            """);
        var panel = root.Get<SamplePanel>()!;
        Assert.False(Below(root, "on").Active);

        // Clear drops listeners added by code; the calls written in the template must remain.
        panel.save.Clicked.Clear();
        panel.save.Clicked.Invoke();
        panel.save.Clicked.Invoke();
        Below(root, "second").Get<Toggle>()!.IsOn = true;

        // Both clicks fall into one frame, so the second adds save and pick but no send. Turning
        // the second toggle on turns the first off, since the panel allows one, and that reports
        // False.
        Assert.Equal(["save", "pick 3", "send", "save", "pick 3", "switched False"], panel.Calls);
        Assert.Equal((false, true, true), (Below(root, "a").Active, Below(root, "b").Active, Below(root, "on").Active));
        // Hiding "a" acted on the copy, so the template keeps it active.
        Assert.True(Below(Assets.Load<SceneObject>("Shown")!, "a").Active);
    }

    /// <summary>
    /// Single requires exactly one finding per case, so a fault must not draw others after it.
    /// </summary>
    [Theory]
    [InlineData("<Bax/>", "\"Bax\" is no widget, part or class")]
    [InlineData("<Box><Use.Nothing/></Box>", "\"Nothing\" is no widget, part or class")]
    [InlineData("<Box Wide='1'/>", "Box has no attribute \"Wide\"")]
    [InlineData("<SampleRow saev='x'/>", "SampleRow has no field \"saev\"")]
    [InlineData("<SampleRow save='x'/>", "There is no object \"x\"")]
    [InlineData("<SampleRow save='x'><Box Name='x'/></SampleRow>", "\"x\" is no Button")]
    [InlineData("<SampleRow owner='@Gone'/>", "There is no template \"Gone\"")]
    [InlineData("<Button Style='grand'/>", "Button has no style \"grand\"")]
    [InlineData("<Box Back='pink'/>", "\"pink\" is no colour")]
    [InlineData("<Icon Src='minus'/>", "There is no icon or picture \"minus\"")]
    [InlineData("<Box H='tall'/>", "\"tall\" is no number")]
    [InlineData("<Box Inset='1 2 3'/>", "One, two or four lengths")]
    [InlineData("<Box Repeat='many'/>", "Repeat needs a whole number")]
    [InlineData("<Button On.Clicked='Fly'/>", "There is no public method \"Fly\"")]
    [InlineData("<Button On.Thrown='hide .'/>", "has the event \"Thrown\"")]
    [InlineData("<Put Of='Broken'/>", "Broken contains itself")]
    [InlineData("<Label Text='Hello'/>", "words belong in the texts")]
    [InlineData("<Label Key='Gone/key'/>", "There is no text \"Gone/key\"")]
    [InlineData("<Box></Row>", "does not match")]
    public void Check_names_a_fault_with_file_and_line(string element, string fault)
    {
        // The element always lands on the third line of the file, which is the line the finding
        // has to name.
        Write("resources/Broken.xml", $"<Box>\n  <Box/>\n  {element}\n</Box>");

        // The function answers whether a text key exists. It says no to all of them, which makes
        // 'Gone/key' a fault.
        var found = Assert.Single(Templates.Check("Broken", key => false));

        Assert.StartsWith("resources/Broken.xml:3: ", found);
        Assert.Contains(fault, found);
    }

    [Fact]
    public void Check_wants_the_fields_of_a_cell_bound_once_or_called_optional_and_rows_for_lists()
    {
        // Marking owner as optional leaves save as the one field to complain about.
        Write("resources/UICells/Loose.xml", """<SampleRow Optional="owner"/>""");
        // Repeat makes two objects called save, and UniqueNames turns the second into a fault.
        Write("resources/UICells/Twice.xml",
            """<SampleRow Optional="owner" UniqueNames="true"><Button Name="save" Repeat="2"/></SampleRow>""");
        Write("resources/UICells/Rowless.xml", "<Scroller/>");

        Assert.Contains("no row template", Assert.Single(Templates.Check("Rowless")));
        Assert.Contains("Nothing binds SampleRow.save", Assert.Single(Templates.Check("Loose")));
        Assert.Contains("second object", Assert.Single(Templates.Check("Twice")));
    }

    [Fact]
    public void A_faulty_template_loads_as_far_as_it_can_and_an_unreadable_one_as_none()
    {
        Write("resources/Torn.xml", "<Box>\n<Box");

        var root = Show("""<Box Back="pink"><Box Name="kept"/></Box>""");

        // The bad colour costs that attribute alone; the box and its child are still built.
        Assert.Equal("kept", root.Node.Child(0).Name);
        Assert.Null(Assets.Load<SceneObject>("Torn"));
        ExpectLogged("resources/Shown.xml:1: Back=\"pink\"");
        ExpectLogged("resources/Torn.xml:2");
    }
}
