/*
 * Opens each panel that has a prefab, in several languages, and gathers what is wrong with it. The
 * constructor builds the UI and begins listening to the log; for each panel the test sets current,
 * shows it, lets Check look through it and hides it again. Check and Hear both report through
 * Complain, which puts the name of the current panel in front, and one assertion at the end shows
 * all faults together. Two further tests look at the text that PanelSkeleton makes from a panel
 * type.
 */
using System.Reflection;
using System.Text.Json;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Content.Tests;

/// <summary>Every panel there is, opened out of the pack.</summary>
public sealed class PanelGalleryTests : IDisposable
{
    /// <summary>They show what was earned, or what somebody has to say or to dig for, and go when that is nothing.</summary>
    private static readonly UIPanelID[] Passing =
    [
        UIPanelID.UITaskRewardPanel, UIPanelID.UIRewardTweenEffectPanel, UIPanelID.PetSkillDes, UIPanelID.UIPetHaveSkill,
        UIPanelID.UIPetUpStariPromote, UIPanelID.UISummonResult, UIPanelID.UIRewardPanel, UIPanelID.UIFubenTaskDialogue, UIPanelID.UIWaBaoPanel, UIPanelID.UIResultLottery,
        UIPanelID.UIMarquee, UIPanelID.BigHorbTopPanel,
    ];

    /// <summary>What panels are opened with that show nothing else.</summary>
    private static readonly Dictionary<UIPanelID, object?[]> Parameters = new()
    {
        [UIPanelID.UIWargrooveResult] = [5, MoneyType.Gold, 10000],
        [UIPanelID.UIResultLottery] = [10, LotteryType.GoldLottery, 10, "Included", "ticket", "lan", 0],
        [UIPanelID.UIHeroAttrriPromote] = [HeroAttriUpgradeType.RisingStar, new HeroAttriGradeData(), new HeroAttriGradeData(), 1f],
    };

    private readonly Host host;
    private readonly List<string> faults = [];
    /// <summary>
    /// Stays English whatever language is tested, so Check can tell whether two buttons that read
    /// alike mean different things.
    /// </summary>
    private readonly Dictionary<string, string> english;
    /// <summary>
    /// Must be set before a panel is shown, since errors logged while it opens are booked under
    /// this name.
    /// </summary>
    private string current = "";

    public PanelGalleryTests()
    {
        host = TestGame.Start(new InputDevice(), new TouchRouter());
        UiRoot.Make();
        new SceneObject("Game").AddComponent<Game.Game>();
        english = ReadEnglish();
        // Comes last, so that what is logged while the game is set up isn't counted against a
        // panel.
        Log.Written += Hear;
    }

    public void Dispose()
    {
        // The event is static and would otherwise go on calling this object and keep it alive
        // after its test.
        Log.Written -= Hear;
        host.Dispose();
    }

    [Theory]
    [InlineData(LanguageType.english)]
    [InlineData(LanguageType.chinese)]
    [InlineData(LanguageType.vietnam)]
    [InlineData(LanguageType.polish)]
    [InlineData(LanguageType.arabic)]
    [InlineData(LanguageType.cChinese)]
    public void Every_panel_opens_with_all_its_widgets(LanguageType language)
    {
        DataDefine.languageType = language;
        ChangeLanguage.Begin();
        // Ids without a prefab in the resources are passed over and are no fault.
        foreach (var id in Enum.GetValues<UIPanelID>().Where(id => Resources.Exists(GUIManager.GetPrefabPathFromKey(id))))
        {
            current = id.ToString();
            // A panel without an entry in Parameters gets one string.
            Control.ShowGUI(id, EnumOpenUIType.HalfOrChild, false, Parameters.GetValueOrDefault(id, ["Some words"]));
            host.Frame();
            host.Frame();
            // A panel in Passing may be missing, but if it does stay open it is checked like the
            // others.
            if (Control.GetUIObject(id) is { } panel)
                Check(id, panel);
            else if (!Passing.Contains(id))
                Complain("doesn't open");
            // Each panel goes before the next one comes, so they don't pile up and a late error is
            // still booked under the right name.
            Control.HideGUI(id);
            host.Frame();
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void A_skeleton_has_a_part_for_each_field()
    {
        var lines = PanelSkeleton.Of(typeof(UIPromptBox)).Split('\n');
        // The count and the places in lines depend on the fields of UIPromptBox, so a field added
        // or moved there changes what is expected here.
        Assert.Equal(5, lines.Length);
        Assert.Contains("<Button name=\"CancelBtn\" kind=\"secondary\" en=\"Cancel\"", lines[1]);
        Assert.Contains("<Label name=\"Label\"", lines[3]);
    }

    /// <summary>The window's own button and title are not written a second time.</summary>
    [Fact]
    public void A_skeleton_leaves_to_the_window_what_it_brings()
    {
        var skeleton = PanelSkeleton.Of(typeof(UIFriendsOfTest));
        Assert.DoesNotContain("CloseBtn", skeleton);
        Assert.Contains("<Set path=\"Title\" is=\"GUISingleLabel\" />", skeleton);
        Assert.Contains("<List name=\"Friends\"", skeleton);
    }

    /// <summary>
    /// Only its type is read, and being abstract it can't be created. The field names matter: title
    /// and friends turn up in the skeleton as Title and Friends, while closeBtn has to be left out.
    /// </summary>
    public abstract class UIFriendsOfTest : GUIBase
    {
        public GUISingleLabel? title;
        public GUISingleMultList? friends;
        public GUISingleButton? closeBtn;
    }

    private void Check(UIPanelID id, SceneObject panel)
    {
        if (panel.GetComponent<GUIBase>() is { } gui)
        {
            if (gui.GetUIKey() != id)
                Complain($"says that it is {gui.GetUIKey()}");
            // Inherited public fields are included, so widgets declared in a base class must be
            // filled as well.
            foreach (var field in gui.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
            {
                if (typeof(GUIComponentBase).IsAssignableFrom(field.FieldType) && field.GetValue(gui) is null)
                    Complain($"has nothing for its field {field.Name}");
            }
        }

        foreach (var button in panel.GetComponentsBelow<GUISingleButton>())
        {
            // A button without a HitArea gets the size 0 by 0 and so fails the same test as one
            // that is too small.
            var size = button.GetComponent<HitArea>() is { } area ? area.Box().Size : default;
            if (size.X < 24 || size.Y < 24)
                Complain($"{PathOf(button.Object, panel)} can't be touched");
        }

        foreach (var label in panel.GetComponentsBelow<Label>())
        {
            if (!label.IsWhole)
                Complain($"{PathOf(label.Object, panel)} cuts its text off: {label.Text}");
            // Only a label with a key must have words; one without a key may be empty until the
            // game fills it.
            if (label.Key.Length > 0 && string.IsNullOrWhiteSpace(label.Text))
                Complain($"{PathOf(label.Object, panel)} is empty: {label.Key}");
        }

        // Two buttons that do different things say so, also where one word would serve for both.
        foreach (var alike in panel.GetComponentsBelow<GUISingleButton>(withInactive: true)
            .Select(button => button.Object.GetComponentsBelow<Label>(withInactive: true).FirstOrDefault(label => label.Key.Length > 0))
            .OfType<Label>().Distinct().GroupBy(label => label.Text).Where(alike => alike.DistinctBy(label => english.GetValueOrDefault(label.Key)?.Trim()).Count() > 1))
            Complain($"several buttons say \"{alike.Key}\": {string.Join(", ", alike.Select(label => english.GetValueOrDefault(label.Key)))}");
    }

    /// <summary>What stands on buttons in English, by their keys.</summary>
    private static Dictionary<string, string> ReadEnglish() =>
        JsonDocument.Parse(Resources.Bytes("jsondata/Elanguageconfig")!).RootElement.EnumerateObject()
            .ToDictionary(text => text.Value.GetProperty("id").GetString()!, text => text.Value.GetProperty("value").GetString()!);

    /// <summary>
    /// Cuts the root's path and the separator after it: below "Ui/Panel", "Ui/Panel/Close" becomes
    /// "Close". The object must lie below the root, since for the root itself the range would start
    /// past the end and throw.
    /// </summary>
    private static string PathOf(SceneObject at, SceneObject root) => at.ToString()[(root.ToString().Length + 1)..];

    private void Complain(string fault) => faults.Add($"{current}: {fault}");

    /// <summary>
    /// Turns errors and exceptions in the log into faults, so a panel that opens but logs one still
    /// fails; other kinds of lines are ignored.
    /// </summary>
    private void Hear(LogLine line)
    {
        if (line.Kind is LogKind.Error or LogKind.Exception)
            Complain(line.Message);
    }
}
