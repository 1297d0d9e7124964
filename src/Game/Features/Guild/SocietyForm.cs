/*
 * Lets the player fill in what describes a guild and sends it to the server. SocietyForm holds the
 * fields, the choice of emblem and the reading of the level; its two heirs differ in what they
 * show at first and in what Send does, which createBtn triggers. UICreateSocietyPanel checks the
 * input before it asks for a new guild, while UISocietySetup starts from the values of the present
 * one. EditSocietyInfoPanel shares no code with them, but sends the motto with the same request as
 * UISocietySetup. Nothing here changes the data in SocietyManager.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A guild's emblem, motto, and who may join: what its founder fills in and its officers change.</summary>
public abstract class SocietyForm : GUIBase
{
    private const int LowestLevel = 1, HighestLevel = 50;

    /// <summary>The emblems by the name of their sprite.</summary>
    public static readonly string[] iconNameArr = ["biaoyi", "biaoer", "biaosan", "biaosi", "biaowu", "biaoliu", "biaoqi"];

    public GUISingleButton societyIcon, lastChangeIconBtn, nextChangeIconBtn, createBtn;
    public GUISingleInput levelInput;

    /// <summary>Place of the emblem that is shown.</summary>
    public int currentIndex;

    protected GUISingleInput motto;
    protected Toggle autoapply;

    /// <summary>
    /// Needs currentIndex within the array; ShowIcon keeps it there, so change the emblem through
    /// that method.
    /// </summary>
    protected string Icon => iconNameArr[currentIndex];

    /// <summary>The level below which nobody may join; none when the field is empty, 0 when it is no number.</summary>
    protected int? Level => levelInput.text.Trim() is { Length: > 0 } text
        ? int.TryParse(text, CultureInfo.InvariantCulture, out var level) ? level : 0 : null;

    /// <summary>It is part of another panel.</summary>
    public override UIPanelID GetUIKey() => (UIPanelID)(-1);

    /// <summary>Takes an emblem that was chosen among all.</summary>
    public void RefreshSocietyIcon(string name)
    {
        // A name that isn't among the emblems leaves the present one in place.
        if (Array.IndexOf(iconNameArr, name) is >= 0 and var place)
            ShowIcon(place);
    }

    /// <summary>The level field only takes what a guild can ask for.</summary>
    public void OnChangeInputLevel()
    {
        // An empty field gives null and stays empty, so that Send can put in its own default.
        // Otherwise "73" becomes "50", while "abc", or a number too large for an int, reads as 0
        // and becomes "1".
        if (Level is { } level && level is < LowestLevel or > HighestLevel)
            levelInput.text = Math.Clamp(level, LowestLevel, HighestLevel).ToString(CultureInfo.InvariantCulture);
    }

    protected override void Init()
    {
        base.Init();
        motto = Object.Find<GUISingleInput>("Manifesto/SocietyManifestoInput");
        autoapply = Object.Find<Toggle>("Toggle");
        societyIcon.onClick = static () => Control.ShowGUI(UIPanelID.UISocietyIconPanel);
        lastChangeIconBtn.onClick = () => ShowIcon(currentIndex + 1);
        nextChangeIconBtn.onClick = () => ShowIcon(currentIndex - 1);
        createBtn.onClick = Send;
    }

    protected void ShowIcon(int place)
    {
        // Wraps around at both ends: with seven emblems, place 7 gives 0 and place -1 gives (-1 +
        // 7) % 7 = 6. Adding the length once is enough for steps of one.
        currentIndex = (place + iconNameArr.Length) % iconNameArr.Length;
        societyIcon.spriteName = Icon;
    }

    protected abstract void Send();
}

/// <summary>Founds a guild.</summary>
public sealed class UICreateSocietyPanel : SocietyForm
{
    private const int NoName = 101227, WrongLevel = 102206, TooFewDiamonds = 101223;
    /// <summary>
    /// The price is in diamonds; UsualLevel is sent as the lowest level when the field is left
    /// empty.
    /// </summary>
    private const int Price = 400, UsualLevel = 16;

    private static UICreateSocietyPanel? instance;

    public GUISingleInput nameInput;

    public static UICreateSocietyPanel? Instance => instance.Alive();

    protected override void Init()
    {
        // Has to come first, because it finds the autoapply that is set below.
        base.Init();
        instance = this;
        autoapply.Set(true, false);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // The emblem starts anew at each showing, while a name or motto typed before is kept; the
        // usual motto only fills an empty field.
        ShowIcon(0);
        if (motto.text.Length == 0)
            motto.text = TI18N.GetLang(EditSocietyInfoPanel.UsualMotto);
    }

    /// <summary>
    /// Checks run in order and the first that fails shows its tip, so nothing is sent. An empty
    /// level passes, since null is neither below 1 nor above 50, and goes out as 16; text that is
    /// no number reads as 0 and is refused. Exactly 400 diamonds are enough.
    /// </summary>
    protected override void Send()
    {
        var name = nameInput.text.Trim();
        if (name.Length == 0)
            Control.Tip(NoName);
        else if (Level is < 1 or > 50)
            Control.Tip(WrongLevel);
        else if (playerData.GetInstance().baginfo.diamond < Price)
            Control.Tip(TooFewDiamonds);
        else
            MessageController.Instance.Send(MessageID.union_create_someone_req, new JsonMap
            {
                ["arg1"] = name, ["arg2"] = motto.text, ["arg3"] = Icon, ["minlv"] = Level ?? UsualLevel,
                ["autojoin"] = autoapply.IsOn ? 1 : 0,
            }, C2SMessageType.ActiveWait);
    }
}

/// <summary>Changes the player's guild.</summary>
public sealed class UISocietySetup : SocietyForm
{
    private static UISocietySetup? instance;

    private static SocietyManager Guild => SocietyManager.Single();

    public static UISocietySetup? Instance => instance.Alive();

    protected override void Init()
    {
        base.Init();
        instance = this;
        Object.Find<GUISingleButton>("mask").onClick = Hide;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        var guild = Guild.playerSocietyData;
        Object.Find<Label>("Name").Text = ChatText.Name(guild.societyName);
        // An emblem that isn't in the list is found at -1, which becomes 0, so the first one is
        // shown.
        ShowIcon(Math.Max(0, Array.IndexOf(iconNameArr, guild.societyIcon)));
        (levelInput.text, motto.text) = ($"{guild.minLevel}", guild.societyManifesto);
        autoapply.Set(Guild.autoallow, false);
    }

    /// <summary>
    /// An empty level field keeps the guild's present minimum. The panel closes at once, without
    /// waiting for the server's answer.
    /// </summary>
    protected override void Send()
    {
        MessageController.Instance.Send(MessageID.union_change_some_info_req, new JsonMap
        {
            ["arg2"] = motto.text, ["arg3"] = Icon, ["minlv"] = Level ?? Guild.playerSocietyData.minLevel,
            ["autojoin"] = autoapply.IsOn ? 1 : 0,
        }, C2SMessageType.ActiveWait);
        Hide();
    }
}

/// <summary>Changes the guild's motto alone.</summary>
public sealed class EditSocietyInfoPanel : GUIBase
{
    /// <summary>
    /// Also read by UICreateSocietyPanel, so that both offer the same motto.
    /// </summary>
    public const int UsualMotto = 101210;

    public GUISingleButton sendBtn;

    private GUISingleInput motto;

    public override UIPanelID GetUIKey() => (UIPanelID)(-1);

    protected override void Init()
    {
        base.Init();
        motto = Object.Find<GUISingleInput>("Manifesto/SocietyManifestoInput");
        Notices.Of(Object.Find("Mask")!).Click = _ => Hide();
        sendBtn.onClick = () =>
        {
            // Ask adds the guild's number as "arg1"; emblem, level and autojoin are left out of
            // this request.
            CSocietySend.Ask(MessageID.union_change_some_info_req, new JsonMap { ["arg2"] = motto.text });
            Hide();
        };
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // Set at each showing, so text that was typed earlier but not sent is gone.
        motto.text = TI18N.GetLang(UsualMotto);
    }
}
