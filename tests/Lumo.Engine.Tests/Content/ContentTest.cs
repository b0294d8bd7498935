/*
 * Provides the content folder, the display helper and the sample components that the asset and
 * template tests share. The constructor writes icons and styles first, then a test adds its own
 * files through Write or Show and loads them. The sample types have fields of many kinds for
 * templates to fill, and methods that record their calls.
 */
namespace Lumo.Engine.Tests.Content;

/// <summary>An engine on a small content folder that the test writes before it first loads.</summary>
public abstract class ContentTest : EngineTest
{
    /// <summary>
    /// Expected numbers elsewhere rest on these values: s is 16, l is 32, accent is pure red and a
    /// primary button is 128 high.
    /// </summary>
    protected ContentTest()
    {
        Write("style/icons.txt", "# name | shapes\nplus | M12 4V20M4 12H20");
        Write("style/style.xml", """
            <Styles>
              <Color accent="#FF0000" text="#202020"/>
              <Font body="36" head="40"/>
              <Space s="16" l="32"/>
              <Button Gap="s"/>
              <Button Name="primary" H="128" Back="accent" Radius="round"/>
            </Styles>
            """);
    }

    protected string Write(string path, string text) => Folder.Write("content/" + path, text);

    /// <summary>A living copy of this template on a rectangle of 1000 x 2000, laid out.</summary>
    protected SceneObject Show(string xml, string path = "Shown")
    {
        Write($"resources/{path}.xml", xml);
        // With its pivot at zero the screen starts at the origin, so corners read as distances
        // from the bottom left.
        var screen = new SceneObject("screen", rect: true).Rect;
        (screen.Pivot, screen.SizeDelta) = (Vector2.Zero, new Vector2(1000, 2000));
        var copy = EngineObject.Copy(Assets.Load<SceneObject>(path)!, screen);
        Ui.Rebuild(screen);
        return copy;
    }

    /// <summary>
    /// Takes the first match, inactive objects included, and throws if there is none.
    /// </summary>
    protected static SceneObject Below(SceneObject root, string name)
    {
        var nodes = new List<Node>();
        root.AllInChildren(nodes, inactive: true);
        return nodes.First(node => node.Name == name).Object;
    }
}

public class SamplePanel : Component
{
    public Button save;
    public Image icon;
    public RectNode[] tabs;
    public List<SceneObject> marks;
    public SampleRow rowTemplate;
    public Sprite picture;
    public Color tint;
    public Curve pulse;
    public Wrap wrap;
    public SampleStep[] steps;
    public PairMap<string, int> scores;
    /// <summary>
    /// Keeps this value when a template does not set it.
    /// </summary>
    public float seconds = 2;
    [Stored] Vector3 _offset;

    public Vector3 Offset => _offset;

    public List<string> Calls { get; } = [];

    public void Save() => Calls.Add("save");

    /// <summary>Takes the clicks of one frame as one.</summary>
    public async Task Send()
    {
        Calls.Add("send");
        // Until this frame has passed the task is unfinished, and a further click on its event is
        // passed over.
        await Wait.Frame();
    }

    public void Pick(int index) => Calls.Add($"pick {index}");

    public void Switched(bool on) => Calls.Add($"switched {on}");
}

public class SampleRow : Component
{
    public Button save;
    public SamplePanel owner;

    public SceneObject? SeenAtCreation { get; private set; }

    /// <summary>
    /// Stays null unless the object named "later" exists by the time this runs.
    /// </summary>
    protected override void OnCreated() => SeenAtCreation = SceneObject.Find("later");
}

/// <summary>
/// Shows that a field of type Button also accepts a derived class.
/// </summary>
public class SampleButton : Button;

public struct SampleStep
{
    public Graphic target;
    public int[] counts;
}

public class SampleRecord : DataAsset
{
    public string title;
    public Texture cover;
    public List<string> lines;
}
