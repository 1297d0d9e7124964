/*
 * Checks how bindings carry values between a context object and the widgets of a small object
 * tree. Typically a test describes nodes with Part, builds them with Bound under a Root that holds
 * a RootContext, and then calls SetContext, which gives the bindings something to read. It then
 * changes the context, the widgets or the input and reads the outcome through Text or the
 * components. xUnit creates a new instance of the class for each test, so the screen and the town
 * start fresh and Dispose runs after each one.
 */
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>
/// The bindings find these members by the names in their paths, so renaming one here breaks the
/// strings in the tests. Members of type DataProperty or DataList announce changes; a plain
/// property such as Mayor does not.
/// </summary>
public sealed class TownContext : DataContext
{
    public DataProperty<string> NameProperty { get; } = new("Harbour");

    public string Name
    {
        get => NameProperty.Value;
        set => NameProperty.Value = value;
    }

    /// <summary>
    /// The sprite test looks this up as "Re_icon", the extra name, not as iconProperty. It starts
    /// as null, which is the state that has to hide the icon.
    /// </summary>
    [AlsoCalled("Re_icon")] public DataProperty<string?> iconProperty { get; } = new();

    public DataProperty<int> People { get; } = new(3);

    public DataProperty<double> Share { get; } = new(5);

    /// <summary>
    /// Setting this raises no notice, so the tests fill it before they hand the context to
    /// SetContext.
    /// </summary>
    public TownContext? Mayor { get; set; }

    public DataList<TownContext> Houses { get; } = [];

    public int Visits { get; private set; }

    public void OnVisit() => Visits++;
}

public sealed class BindingTests : IDisposable
{
    private readonly Screen screen = new();
    private readonly TownContext town = new();

    public void Dispose() => screen.Dispose();

    [Fact]
    public void Texts_follow_their_context_also_while_hidden()
    {
        var root = Bound(Part("Title", "TextBinding", ("Path", "Name"), ("Format", "Port $$ {0}")),
            Part("Mayor", "TextBinding", ("Path", "Mayor.Name")));
        // The title is hidden before any context arrives, so its text can be right only if the
        // binding also works on an inactive object.
        root.GetChild(0).Active = false;
        town.Mayor = new TownContext { Name = "Hilke" };
        root.GetComponent<RootContext>()!.SetContext(town);
        // "$$" in the format comes out as a single "$", and {0} takes the bound value.
        Assert.Equal(("Port $ Harbour", "Hilke"), (Text(root, 0), Text(root, 1)));
        town.Name = "Silver Harbour";
        Assert.Equal("Port $ Silver Harbour", Text(root, 0));
        root.GetComponent<RootContext>()!.SetContext(new TownContext { Name = "Elsewhere" });
        // The old context must no longer reach the label once another one has been set.
        town.Name = "Lost";
        Assert.Equal("Port $ Elsewhere", Text(root, 0));
    }

    [Fact]
    public void A_property_ignores_equal_values_and_writes_from_its_own_notice()
    {
        var told = 0;
        // Writes to the property while it is announcing "New". The nested write must be dropped:
        // told ends at 1, not higher, and the name stays "New". The earlier write of "Harbour"
        // equals the starting value and gives no notice.
        town.NameProperty.Changed += () => (told, town.Name) = (told + 1, "again");
        town.Name = "Harbour";
        town.Name = "New";
        Assert.Equal((1, "New"), (told, town.Name));
    }

    [Fact]
    public void Paths_climb_contexts_and_take_prefixes()
    {
        var (inner, deep) = (Part("Inner", "RootContext"), Part("Group", "KestroMasterPath", ("MasterPath", "Mayor")));
        deep.Children.Add(Part("0", "TextBinding", ("Path", "Name")));
        inner.Children.AddRange([deep, Part("1", "TextBinding", ("Path", "#1.Name")), Part("2", "TextBinding", ("Path", "##.Name"))]);
        var root = Bound(inner);
        var group = root.GetChild(0);
        root.GetComponent<RootContext>()!.SetContext(town);
        // The label in Group has the path Name under the MasterPath Mayor, so it reads Mayor.Name
        // of this inner context. The town has no Mayor, so "Hilke" can come from nowhere else.
        group.GetComponent<RootContext>()!.SetContext(new TownContext { Mayor = new TownContext { Name = "Hilke" } });
        Assert.Equal(("Hilke", "Harbour", "Harbour"), (Text(group.GetChild(0), 0), Text(group, 1), Text(group, 2)));
    }

    [Fact]
    public void A_list_has_a_row_for_each_context()
    {
        var list = Part("List", "ItemsBinding", ("Path", "Houses"));
        list.Children.Add(Part("Row", "TextBinding", ("Path", "Name")));
        // The binding is the node's last part, after the Label, and takes its row template as a
        // reference instead of a text field.
        list.Parts[^1].Set("Row", new TreeValue.Reference(2));
        var root = Bound(list);
        var rows = root.GetChild(0);
        foreach (var name in new[] { "Mill", "Inn", "Forge" })
            town.Houses.Add(new TownContext { Name = name });
        root.GetComponent<RootContext>()!.SetContext(town);
        Assert.Equal(["0:True:Mill", "1:True:Inn", "2:True:Forge"], Shown());
        // Selects Forge at 2. The removal moves it to 1 and the insertion back to 2, so the last
        // row must be the selected one at the end, while the row names are still 0, 1 and 2 in
        // order.
        town.Houses.Select(2);
        town.Houses.RemoveAt(0);
        town.Houses.Insert(1, new TownContext { Name = "Tower" });
        Assert.Equal(["0:True:Inn", "1:True:Tower", "2:True:Forge"], Shown());
        Assert.Equal([false, false, true], rows.GetComponentsBelow<RowContext>().Select(r => r.IsSelected));
        town.Houses.Clear();
        Assert.Empty(Shown());

        string[] Shown() => [.. rows.Children.Select((c, i) => $"{c.Name}:{c.Active}:{Text(rows, i)}")];
    }

    [Fact]
    public void Rows_out_of_a_file_draw_above_what_stands_before_their_list()
    {
        var list = Part("List", "ItemsBinding", ("Path", "Houses"), ("Depth", "7"));
        list.Parts[^1].Set("Row", new TreeValue.Reference(1));
        var root = Bound(Part("Elsewhere", "TextBinding", ("Path", "Name")), list);
        town.Houses.Add(new TownContext());
        root.GetComponent<RootContext>()!.SetContext(town);
        // The row's label must take the Depth given to the list's binding.
        Assert.Equal(7, root.GetChild(1).GetChild(0).GetComponent<Label>()!.Depth);
    }

    [Fact]
    public void Rows_that_stand_ready_survive_another_context()
    {
        var list = Part("List", "KestroConfirmedItemsSourceBinding", ("Path", "Houses"));
        list.Children.AddRange([Part("0", "TextBinding", ("Path", "Name")), Part("1", "TextBinding", ("Path", "Name"))]);
        list.Parts[^1].Set("_ConfirmedItems", new TreeValue.List([new TreeValue.Reference(2), new TreeValue.Reference(3)]));
        var root = Bound(list);
        var rows = root.GetChild(0);
        town.Houses.Add(new TownContext { Name = "Mill" });
        root.GetComponent<RootContext>()!.SetContext(town);
        Assert.Equal((true, "Mill"), (rows.GetChild(0).Active, Text(rows, 0)));
        // Goes from one house to two. The two prepared rows must be filled again, neither
        // destroyed nor joined by new ones, so the child count stays 2.
        var other = new TownContext();
        other.Houses.Refill([new TownContext { Name = "Inn" }, new TownContext { Name = "Forge" }]);
        root.GetComponent<RootContext>()!.SetContext(other);
        Assert.Equal((2, "Inn", "Forge"), (rows.ChildCount, Text(rows, 0), Text(rows, 1)));
    }

    [Fact]
    public void Sprites_take_name_and_atlas_and_vanish_without()
    {
        var root = Bound(Part("Icon", "KestroAltasSpriteBinding", ("Path", "Re_icon")),
            Part("Plain", "KestroSpriteGrayBinding"), Part("Face", "SpriteBinding", ("Path", "Re_icon")));
        root.GetComponent<RootContext>()!.SetContext(town);
        var icon = root.GetChild(0);
        Assert.False(icon.Active);
        town.iconProperty.Value = "gem$icons";
        Assert.Equal((true, "gem"), (icon.Active, icon.GetComponent<Sprite>()!.SpriteName));
        // A value without "$" leaves the atlas sprite at "gem", while the plain SpriteBinding
        // takes the whole text as its name.
        town.iconProperty.Value = "coin";
        Assert.Equal(("gem", "coin"), (icon.GetComponent<Sprite>()!.SpriteName, root.GetChild(2).GetComponent<Sprite>()!.SpriteName));
    }

    [Fact]
    public void Flags_compare_numbers_and_numbers_move_things()
    {
        var root = Bound(Part("Many", "KestroVisibilityBindingExt", ("Path", "People"), ("above", "5")),
            Part("Hand", "KestroTransformValueBinding", ("Path", "People"), ("target", "Ry")),
            Part("Fade", "KestroPanelAlphaBinding", ("Path", "Share"), ("Upper", "10")));
        root.GetChild(2).AddComponent<Panel>();
        root.GetComponent<RootContext>()!.SetContext(town);
        var label = root.GetChild(0).GetComponent<Label>()!;
        // People is 3, not above 5, so the label is off; Share 5 of Upper 10 gives an alpha of
        // 0.5.
        Assert.Equal((false, 0.5f), (label.IsActiveAndEnabled, root.GetChild(2).GetComponent<Panel>()!.Alpha));
        town.People.Value = 90;
        Assert.True(label.IsActiveAndEnabled);
        Assert.Equal(90, root.GetChild(1).LocalAngles.Y, 3);
        // Goes the other way: an alpha changed on the panel is written back on the next frame as
        // 0.2 * 10 = 2.
        root.GetChild(2).GetComponent<Panel>()!.Alpha = 0.2f;
        screen.Host.Frame();
        Assert.Equal(2, town.Share.Value, 3);
    }

    [Fact]
    public void Clicks_and_holding_run_commands()
    {
        var root = Bound(Part("Visit", "KestroBtnOnClickBinding", ("Path", "OnVisit")), Part("Hold", "KestroOnLongPressBinding", ("Path", "OnVisit")));
        foreach (var child in root.Children)
            child.AddComponent<HitArea>();
        // Moves the second area aside so that the two do not overlap and each press hits the
        // intended child.
        root.GetChild(1).LocalPosition = new(300, 0, 0);
        root.GetComponent<RootContext>()!.SetContext(town);
        screen.Tap(root.GetChild(0));
        Assert.Equal(1, town.Visits);
        screen.Press(root.GetChild(1));
        screen.Host.Run(1.3f);
        Assert.Equal(1, town.Visits);
        screen.Host.Run(1.2f);
        Assert.Equal(4, town.Visits); // after 1.5, 1.96 and 2.38 s
        screen.Release();
    }

    /// <summary>
    /// A child without a Label reads as "", so a wrong index shows up as a failed comparison and
    /// not as an exception.
    /// </summary>
    private static string Text(SceneObject parent, int child) => parent.GetChild(child).GetComponent<Label>()?.Text ?? "";

    private static TreeNode Part(string name, string component, params (string Field, string Value)[] fields)
    {
        // Parts follow the order of the component names: part 0 is the widget, part 1 the binding
        // that receives the fields. The widget is a Sprite if the binding's name contains that
        // word, otherwise a Label.
        var node = Screen.Node(name, component.Contains("Sprite") ? "Sprite" : "Label", component);
        foreach (var (field, value) in fields)
            node.Parts[1].Set(field, value);
        return node;
    }

    private SceneObject Bound(params TreeNode[] children) => screen.Make(Screen.At(0, 0, Screen.Node("Root", "RootContext"), children));
}
