using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A chapter's page: a picture with a button for each level.</summary>
public sealed class UIMap : Component
{
    private const float Pause = 0.3f;

    public SceneButton[] SceneButtons;

    private UnitSheet? backdrop;
    private bool isCanClick;

    public void RefreshUI(MapNode map, int types, Action<SceneNode> choose)
    {
        if (Object.Find("Map1Bg").Alive()?.GetComponent<Picture>() is { } picture)
        {
            picture.Texture = ResourceManager.Instance.GetTexture2D((types == 2 ? map.elite_bg_texture : map.ordinary_bg_texture) ?? "");
            backdrop = picture.Texture as UnitSheet;
        }

        var levels = types == 2 ? map.elite : map.ordinary;
        for (var i = 0; i < SceneButtons.Length; i++)
        {
            var row = i < levels.Length ? Tables.Row<SceneNode>(levels[i]) : null;
            SceneButtons[i].Object.Active = row != null;
            if (row == null)
                continue;
            SceneButtons[i].RefreshUI(row, GameLibrary.LevelStar(row.SceneId));

            // Everything before it is won: it opens with another day or the next account level.
            if (GameLibrary.LevelStar(row.SceneId) < 0 && (i == 0 || GameLibrary.LevelStar((int)levels[i - 1]) > 0))
                SceneButtons[i].AddNote(NextLevel.WhenOpen(row));
            SceneButtons[i].GetComponent<ClickItem>()!.ClickGo = _ =>
            {
                if (isCanClick)
                    choose(row);
            };
        }
    }

    public static string SceneIcon(int type) => type switch
    {
        1 => "KM", 2 => "MOBA", 3 => "TP", 4 => "KV", 5 => "TD", 6 => "ES", _ => "BOSS",
    };

    /// <summary>The tap that turned the page isn't meant for a level on the next.</summary>
    protected override void OnStarted() => CallLater(() => isCanClick = true, Pause);

    protected override void OnDestroyed() => backdrop.Alive()?.Rest();
}

/// <summary>A level on its chapter's page: its guest's face once one may go there, before that its kind; name and stars. Where all stars are won a neighbour's time that is left to beat stands in place of the name. A ring lies around the one to be won next.</summary>
public sealed class SceneButton : Component
{
    private const int EliteBoss = 101134, EliteLevel = 101135;
    private const float NoteWidth = 300;
    private const string Rings = "Effect/Prefabs/UI/UI_fuben_";

    public Sprite LevelIcon, LevelBg;
    public Sprite? BossIcon;
    public Sprite[] Stars;
    public Label JYLabel;

    private SceneObject? ring;

    /// <summary>A closed level can't be chosen, but its picture says when it opens.</summary>
    private void Tell(SceneNode scene, bool isClosed)
    {
        var picture = (BossIcon != null && BossIcon.Object.Active ? BossIcon : LevelBg).Object;
        picture.GetOrAddComponent<HitArea>().Enabled = isClosed;
        Notices.Of(picture).Click = _ => Control.Tip($"{scene.SceneName} · {NextLevel.OpensAfter(scene, isShort: false)}");
    }

    /// <summary>A line below the name. The name gets room for one line of its own, so that both end above the bar.</summary>
    public void AddNote(string note)
    {
        JYLabel.Resize(NoteWidth, JYLabel.Height);
        JYLabel.Text += "\n" + note;
    }

    public void RefreshUI(SceneNode scene, int star)
    {
        var isElite = scene.SceneId % 2 == 0;
        var face = star >= 0 && !isElite && Tables.Row<MonsterAttrNode>(scene.boss)?.icon_name is { Length: > 0 } guest ? guest : scene.icon_name;
        var hasPortrait = BossIcon != null && face is { Length: > 0 } and not "0";
        var place = Array.IndexOf(Tables.Row<MapNode>(scene.bigmap_id)?.ordinary ?? [], scene.SceneId);
        JYLabel.Text = (place >= 0 ? $"{scene.bigmap_id / 100}-{place + 1} " : "") + (BestTimes.OnMap(scene.SceneId) ?? scene.SceneName) + (isElite ? TI18N.GetLang(hasPortrait ? EliteBoss : EliteLevel) : "");
        LevelIcon.SpriteName = hasPortrait ? "BOSS" : isElite ? "JY" : UIMap.SceneIcon(scene.game_type);
        if (BossIcon != null)
            BossIcon.Object.Active = hasPortrait;
        if (hasPortrait)
        {
            BossIcon!.Atlas = ResourceManager.Instance.GetUIAtlas("UIHeroHead");
            BossIcon.SpriteName = face!;
            BossIcon.Grey = star < 0;
        }

        LevelIcon.Grey = LevelBg.Grey = star < 0;
        if (GetComponent<HitArea>() is { } area)
            area.Enabled = star >= 0;
        Tell(scene, star < 0);
        for (var i = 0; i < Stars.Length; i++)
        {
            Stars[i].Object.Active = star >= 0;
            Stars[i].SpriteName = i < star ? "Star1" : "Star2";
        }

        ShowRing(star == 0);
    }

    private void ShowRing(bool isNext)
    {
        if (isNext && ring == null && LevelIcon.Object.Find("EffectTarget") is { } place
            && Resources.Load<SceneObject>(Rings + KindOf(LevelIcon.SpriteName)) is { } template)
            ring = template.Copy(place);
        if (ring != null)
            ring.Active = isNext;
    }

    private static string KindOf(string icon) => icon switch
    {
        "KM" => "tuitu",
        "MOBA" => "MOBA",
        "TP" => "zhandian",
        "KV" => "husong",
        "TD" => "tafang",
        "ES" => "paoku",
        "BOSS" => "BOSS",
        "JY" => "jingying",
        _ => "",
    };
}

/// <summary>Tells of a tap on its object.</summary>
public sealed class ClickItem : Component
{
    [NotContent] public Action<SceneObject>? ClickGo;

    private void OnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.Level_LevelBtn, true);
        GuideManager.Single().SetObject(Object);
        ClickGo?.Invoke(Object);
    }
}
