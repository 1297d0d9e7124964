using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Comes after the login: what this day is about, in one picture, with today's stamp on it. Once the story rests until another day, it comes again: with what else there is today, or with what comes then.
/// </summary>
[PerAccount]
public sealed class UIPostcard : GUIBase
{
    private const float Density = 1.5f, UntilStamped = 0.7f;

    /// <summary>The level that has brought the story further, until the player has read what comes next; else 0.</summary>
    private static int won;

    /// <summary>The level of which the player has read here, and to which they have set off.</summary>
    private static int told;

    public Picture picture;
    public Label when, name, words, then, gift, count;
    public GUISingleButton goBtn, closeBtn;
    public SceneObject stamp, postmark, more, stars;
    public Sprite frame, icon, face;
    public PrizeAhead prize;
    public NextBell home;

    private UnitSheet? sheet;
    private bool isFarewell;

    public override UIPanelID GetUIKey() => UIPanelID.UIPostcard;

    /// <summary>Where the player read of which level: the same card doesn't come by itself twice.</summary>
    private static string Read => $"postcard.{playerData.GetInstance().selfData.playerId}";

    /// <summary>There is something to tell of the day, and a stamp waits or a level has opened that the player hasn't been told of.</summary>
    public static bool HasNews => (DayPlan.Now ?? DayPlan.Later) is not null
        && (GameRedDot.RedDotMgr?.Module?.GetValue(RedDotEnum.Red_Welfare_Sign_Leaf) > 0 || HasNewLevel);

    private static bool HasNewLevel => NextLevel.Row is { } level && NextLevel.IsOpen(level) && Settings.Get(Read, 0) != level.SceneId;

    /// <summary>How the level opens that the story leads to: somebody may talk between this card and its own.</summary>
    public static OpenLevelType WayTo(int level)
    {
        var isTold = told == level;
        told = 0;
        return isTold ? OpenLevelType.Told : OpenLevelType.ByIDOpen;
    }

    /// <summary>The story has come a level further.</summary>
    public static void NoteVictory(int level) => won = NextLevel.Row?.SceneId == level ? level : won;

    /// <summary>After the story's last level of a day one reads how the day goes on, and what comes on another. To be called when the server has told how the levels stand.</summary>
    public static void ShowNext()
    {
        if (won == 0 || NextLevel.Row?.SceneId == won)
            return;
        won = 0;
        if (DayPlan.Later != null && !UI_Setting.IsQuiet)
            CityWays.OpenBeside(UIPanelID.UIPostcard, true);
    }

    /// <summary>True: the story's last level of the day was just won.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        isFarewell = uiParams is [true, ..];
        base.SetUI(uiParams);
    }

    protected override void Init() => closeBtn.onClick = Close;

    protected override void ShowHandler()
    {
        base.ShowHandler();
        SetDepthToTop();
        stamp.Active = false;
        var (now, later) = (DayPlan.Now, DayPlan.Later);
        if ((now ?? later) is not { } plan)
            return;
        ShowPlan(plan);
        home.Show(plan.Level != null);
        ShowStars(plan.Level);
        if (prize.Show(plan.Level))
            more.Active = false;
        else
            ShowThen(plan == later ? now : later);
        if (plan == now && later == null && NextLevel.Row is { } level)
            Settings.Set(Read, level.SceneId);
        var way = plan.Go ?? now?.Go;
        goBtn.Object.Active = way != null;
        goBtn.onClick = () =>
        {
            goBtn.onClick = null;
            SetOff(plan == now ? plan.Level : null, way);
        };
        closeBtn.text = TI18N.GetLang(plan == now ? "card_later" : "card_then");
        if (!isFarewell)
            Stamps.Ask(ShowStamp);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        sheet.Alive()?.Rest();
    }

    /// <summary>Who has read here of the level is led straight into it, unless something is to be decided first.</summary>
    private void SetOff(SceneNode? level, Action? way)
    {
        Close();
        ShowTipMgr.Instance.Rest();
        told = level?.SceneId ?? 0;
        way?.Invoke();
    }

    private void Close() => Control.HideGUI(GetUIKey());

    private void ShowPlan(DayPlan plan)
    {
        sheet.Alive()?.Rest(); // the card may be open already
        (when.Text, name.Text, words.Text) = (plan.When, plan.Name, plan.Words);
        if (plan.Unit.Length > 0)
        {
            var (width, height) = ((int)(picture.Width * Density), (int)(picture.Height * Density));
            picture.Texture = sheet = new UnitSheet(width, height, [new UnitShot(plan.Unit, ShotKind.AtHome, 0, 0, width, height, plan.Place)]);
        }
        else
        {
            picture.Texture = ResourceManager.Instance.GetTexture2D(plan.Place);
            sheet = picture.Texture as UnitSheet;
        }
    }

    /// <summary>Whoever sets off from here sees no other page before the fight.</summary>
    private void ShowStars(SceneNode? level)
    {
        const float aboveStars = 52, alone = 92;
        (stars.Active, words.Height) = (level != null, level != null ? aboveStars : alone);
        foreach (var (i, star) in stars.Children.Index())
            star.Find<Label>("For").Text = level == null ? "" : HeroTeamScene.Asks(level, i);
    }

    /// <summary>What else there is to look forward to: beside the day's level, who waits at the end of its chapter.</summary>
    private void ShowThen(DayPlan? other)
    {
        if (other != null)
            Tell(other.Unit, $"{other.When}{FerrowUtil.Colon}{other.Name}");
        else if (NextLevel.Last is var (last, levels) && levels > 0)
            Tell(DayPlan.Guest(last), string.Format(TI18N.GetLang("card_guest"), last.SceneName, levels));
        else
            Tell("", "");
        if (DayPlan.StarToWin is not 0 and var level)
            then.Text = $"{then.Text}\n{string.Format(TI18N.GetLang("card_star"), LevelNumbers.Of(level))}".Trim();
        more.Active = then.Text.Length > 0;

        void Tell(string unit, string text)
        {
            (face.Atlas, face.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), unit);
            face.Object.Active = unit.Length > 0;
            then.Text = text;
        }
    }

    /// <summary>Today's stamp lands on the card by itself. Who comes back on the same day has it already: shown again it would look like another one.</summary>
    private void ShowStamp()
    {
        if (this == null)
            return;
        var info = playerData.GetInstance().singnData.SignInfo!;
        if (info.IsSignedToday || Stamps.Rows.ElementAtOrDefault(info.SignCount) is not { } row)
            return;
        var item = Stamps.GiftOf(row);
        (stamp.Active, postmark.Active) = (true, false);
        frame.SpriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
        ItemLook.DrawIcon(icon, item);
        count.Text = FerrowUtil.Amount(item.Count);
        gift.Text = item.Node.name ?? "";
        Stamps.Add(MessageID.common_everyday_sign_req, isMadeUp: false, LandSoon, static () => { }, isSeen: true);
    }

    private void LandSoon()
    {
        if (this != null)
            CallLater(Land, UntilStamped);
    }

    private void Land()
    {
        postmark.Active = true;
        AudioController.Instance.PlayUISound("confirm", false, true);
    }
}
