using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The large map of a field: the place itself from above, with its ways and people, the player, who lives there, and who has
/// strayed there today. Whom or what one touches on it, the hero goes to.
/// </summary>
public sealed class UIFieldMap : GUIBase
{
    /// <summary>The field's map, as its scene calls it.</summary>
    private const string Map = "FieldMap", Template = "Prefab/UIPanel/UIFieldMap";
    private const int Foe = 1, Person = 2, Way = 3, Elite = 6;
    private const float Height = 60, Margin = 4, Period = 0.2f, AboveMark = 42, StrayScale = 1.6f;

    public GUISingleButton backBtn;
    public Picture ground;
    public SceneObject pattern, own, stray, nobody;
    private SceneObject? strayMark;
    public Label title;

    /// <summary>The middle of the field, and how much of the picture a step on it takes.</summary>
    private Vector3 middle;
    private float scale;

    /// <summary>Where names stand.</summary>
    private readonly List<Vector3> names = [];

    /// <summary>Whose home is marked already: they live in threes.</summary>
    private readonly HashSet<long> homes = [];

    private static uint MapId => (uint)playerData.GetInstance().selfData.mapID;

    public override UIPanelID GetUIKey() => UIPanelID.none;

    /// <summary>Shows the map of the field on which the player is.</summary>
    public static void Open()
    {
        if (Game.UiRoot is not { } root)
            return;
        if (root.Find(Map) is not { } map)
        {
            if (ResourceManager.Instance.LoadPrefab(Template) is not { } template)
                return;
            map = template.Copy(root);
            map.Name = Map;
            GUIManager.Instance.CheckTransCover(map.GetComponent<Panel>());
        }

        map.Active = true;
    }

    protected override void Init()
    {
        base.Init();
        backBtn.onClick = Close;
        if (Tables.Row<MapInfoNode>(MapId)?.map_info is not { } number
            || Tables.Row<ScenceElementFileIndexTableNode>(number) is not { } row)
            return;
        const float plane = 10; // as wide as a thing of scale 1 is there
        middle = row.pos with { Y = 0 };
        var room = new Vector2(row.scale.X, row.scale.Z) * plane + new Vector2(2 * Margin);
        scale = Math.Min(ground.Width / room.X, ground.Height / room.Y);
        title.Text = QvDataNodeTable<TransferTableNode>.GetSingleton().DataNodeList?.Values.FirstOrDefault(static way =>
            way.toscence == MapId)?.caption ?? "";
        Draw();
        stray.Active = false;
        foreach (var place in QvDataNodeTable<SceneMapNode>.GetSingleton().DataNodeLists?.GetValueOrDefault(row.filename)?.Values
            ?? Enumerable.Empty<SceneMapNode>())
            Mark(place);
        Show(own.GetComponent<Sprite>()!,
            playerData.GetInstance().FindOrNewHeroDataById(GameLibrary.mainPlayer).heroSkin?.iconName ?? "");
        CallEvery(ShowOwn, 0, Period);
    }

    private static void Close()
    {
        if (World.Find(Map) is { } map)
            map.Active = false;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        SetDepthToTop();
    }

    /// <summary>One picture of the place, from high above.</summary>
    private void Draw()
    {
        var eye = new SceneObject("MapCamera") { Position = middle with { Y = Height }, Angles = new Vector3(90, 0, 0) };
        var camera = eye.AddComponent<Camera>();
        (camera.Target, camera.Clear, camera.Background) =
            (new RenderTexture((int)ground.Width, (int)ground.Height), ClearKind.Colour, new Colour(0.06f, 0.08f, 0.2f));
        (camera.OrthographicSize, camera.ShadowSpan, camera.HasOwnLight, camera.HasDarkCorners) =
            (ground.Height / scale / 2, 0, true, false);
        ground.Texture = camera.Target;
        CallEvery(() =>
        {
            if (eye != null && camera.Target.IsDrawn)
                eye.Destroy();
        }, Period, Period);
    }

    private Vector3 PlaceOf(Vector3 place) => new((place.X - middle.X) * scale, (place.Z - middle.Z) * scale, 0);

    private void Mark(SceneMapNode place)
    {
        var name = place.type switch
        {
            Person => FerrowUtil.GetLanguageConfigValue(DatasManager.Instance.GetData<PB_Datas.NpcData>((int)place.type_id)?.name
                ?? ""),
            Way => Tables.Row<TransferTableNode>((int)place.type_id)?.caption,
            Foe or Elite when place.weekday == 0 => homes.Add(place.type_id) ? NameOf(place) : null,
            Elite when place.weekday == Weekday => ShowStray(Tables.Row<MonsterAttrNode>((int)place.type_id)),
            _ => null,
        };
        if (name is null)
            return;
        var made = pattern.Copy(pattern.Parent!);
        (made.Name, made.LocalPosition, made.Active) = ($"{place.ID}", PlaceOf(place.pos), true);
        var words = made.Find("Name")!;
        words.GetComponent<Label>()!.Text = name;
        if (names.Exists(other => IsBeside(other, made.LocalPosition + words.LocalPosition)))
            words.LocalPosition = new Vector3(0, AboveMark, 0);
        names.Add(made.LocalPosition + words.LocalPosition);
        Notices.Of(made.Find("Touch")!).Click = _ =>
        {
            Close();
            TaskAutoTraceManager._instance.Alive()?.WalkTo(place.pos);
        };
        var sign = made.Find(place.type switch { Person => "Person", Way => "Way", _ => "Face" })!;
        sign.Active = true;
        if (place.type is Foe or Elite)
            Show(sign.GetComponent<Sprite>()!, Tables.Row<MonsterAttrNode>((int)place.type_id)?.icon_name ?? "");
        if (place.weekday == 0)
            return;
        sign.LocalScale *= StrayScale;
        strayMark = made;
    }

    /// <summary>Who lives there, and how strong they are: at least as strong as the player.</summary>
    private static string NameOf(SceneMapNode place) =>
        $"{Tables.Row<MonsterAttrNode>((int)place.type_id)?.name} [9fb4e8]{Math.Max(place.level, playerData.GetInstance().selfData.level)}[-]";

    /// <summary>Two names would lie over each other.</summary>
    private static bool IsBeside(Vector3 one, Vector3 other) => Math.Abs(one.X - other.X) < 160 && Math.Abs(one.Y - other.Y) < 26;

    /// <summary>Who isn't from here is shown beside the map, too.</summary>
    private string? ShowStray(MonsterAttrNode? row)
    {
        if (row is null)
            return null;
        Show(stray.Find<Sprite>("Face"), row.icon_name ?? "");
        return stray.Find<Label>("Name").Text = row.name ?? "";
    }

    private static void Show(Sprite head, string face) =>
        (head.Atlas, head.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), face);

    /// <summary>Monday is the first.</summary>
    private static int Weekday => ((int)Time.Now.DayOfWeek + 6) % 7 + 1;

    private void ShowOwn()
    {
        if (Company.IsTalking)
            Close(); // whoever speaks is to be seen
        if (CharacterManager.player.Alive() is { } hero)
            own.LocalPosition = PlaceOf(hero.Position);
        if (strayMark.Alive() is { } mark)
            mark.Active = stray.Active = SceneBaseManager.instance.Alive() is SceneField { Stray: > 0 };
        nobody.Active = !stray.Active;
    }
}

/// <summary>Leads to the map of a field.</summary>
public sealed class FieldMapButton : Component
{
    protected override void OnStarted() => GetComponent<GUISingleButton>()!.onClick = UIFieldMap.Open;
}
