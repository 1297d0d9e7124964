/*
 * Plays a chain of PlotLinesNode rows as a talk during a battle, one line at a time. SetUI picks
 * the first row, ShowHandler draws it, and a click on the page follows nextplot until that is 0;
 * then End hides the page and calls DialogEnd. plotLinesNode holds the place in the chain. Init
 * switches the fight controls off, and OnRelease switches them on again.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>People talk in the middle of a battle. A touch goes on to the next line; it can be skipped.</summary>
public sealed class UIFubenTaskDialogue : GUIBase
{
    private const int Person = 1, Hero = 2, Monster = 3, Player = 4;
    private const float BreathStep = 0.02f, LeastLight = 0.3f;
    private const string SelfName = "<selfname>";

    public static UIFubenTaskDialogue? instance;

    /// <summary>Hears that the talk is over.</summary>
    [NotContent] public Action? DialogEnd;

    private PlotLinesNode? plotLinesNode;
    private Label playerName = null!, playerContont = null!;
    private Sprite nextSprite = null!;
    private ModelView speaker = null!;
    /// <summary>
    /// The sign is the direction of the fade; it starts negative, so a sprite at full alpha dims
    /// first.
    /// </summary>
    private float breath = -BreathStep;

    public UIFubenTaskDialogue() => instance = this;

    public override UIPanelID GetUIKey() => UIPanelID.UIFubenTaskDialogue;

    protected override void Init()
    {
        playerName = Object.Find("PlayerName")!.GetComponent<Label>()!;
        playerContont = Object.Find("PlayerDes")!.GetComponent<Label>()!;
        nextSprite = Object.Find("NextSprite")!.GetComponent<Sprite>()!;
        speaker = Object.Find("HeroTexture")!.GetComponent<ModelView>()!;
        Notices.Of(Object).Click = _ => OnNextStep();
        Notices.Of(Object.Find("Close")!).Click = _ => End();
        SetControls(false);
    }

    protected override void SetUI(object?[]? uiParams)
    {
        // Without a known id plotLinesNode stays as it was. If that is null, RefreshData draws
        // nothing and the first touch ends the talk.
        if (uiParams is [int first, ..] && QvDataNodeTable<PlotLinesNode>.GetSingleton().FindDataByType(first) is { } row)
            plotLinesNode = row;
        base.SetUI(null);
    }

    protected override void ShowHandler() => RefreshData();

    protected override void OnFixedStep()
    {
        nextSprite.Alpha = Math.Clamp(nextSprite.Alpha + breath, LeastLight, 1);
        // Clamp returns the bound itself once it is passed, so comparing floats exactly works
        // here. From 1 down to 0.3 by 0.02 takes about 35 steps.
        if (nextSprite.Alpha is LeastLight or 1)
            breath = -breath;
    }

    protected override void OnRelease()
    {
        SetControls(true);
        base.OnRelease();
    }

    private static void SetControls(bool isShown)
    {
        if (SceneUIManager.instance != null && FightTouch._instance.Alive() is { } controls)
            controls.Object.Active = isShown;
    }

    private void OnNextStep()
    {
        // Holds for a missing row as well as for a last one, whose nextplot is 0.
        if (plotLinesNode is not { nextplot: not 0 } row)
        {
            End();
            return;
        }

        plotLinesNode = QvDataNodeTable<PlotLinesNode>.GetSingleton().FindDataByType(row.nextplot) ?? row;
        RefreshData();
    }

    private void End()
    {
        Control.HideGUI(GetUIKey());
        var told = DialogEnd;
        // Emptied before the call, so a handler can set DialogEnd for a following talk without
        // losing it, and a repeated End doesn't call the old one again.
        DialogEnd = null;
        told?.Invoke();
    }

    private void RefreshData()
    {
        if (plotLinesNode is not { } row)
            return;
        var (name, model) = SpeakerOf(row.speakerType, row.speakerID);
        playerName.Text = name;
        playerContont.Text = row.Content.Replace(SelfName, playerData.GetInstance().selfData.playeName, StringComparison.Ordinal);
        speaker.Model = QvDataNodeTable<ModelNode>.GetSingleton().FindDataByType(model)?.modelPath ?? "";
    }

    private static (string Name, int Model) SpeakerOf(int kind, string speaker)
    {
        // Text that isn't a number gives id 0. The result can be dropped, since Player needs no id
        // and the other kinds check for their row.
        _ = long.TryParse(speaker, out var id);
        // A kind matches together with its row: a Monster whose id is unknown ends in the default,
        // with an empty name and model 0.
        switch (kind)
        {
            case Person when DatasManager.Instance.GetData<NpcData>(id) is { } person:
                return (FerrowUtil.GetLanguageConfigValue(person.name), person.modelid);
            case Hero when DatasManager.Instance.GetData<HeroPbData>(id) is { } hero:
                return (FerrowUtil.GetLanguageConfigValue(hero.name), (int)(GameLibrary.GetDefaultHeroSkin(hero)?.model ?? 0));
            case Monster when QvDataNodeTable<MonsterAttrNode>.GetSingleton().FindDataByType(id) is { } monster:
                return (monster.name ?? "", monster.model);
            case Player when CharacterManager.playerCS.Alive() is { CharData: HeroData hero }:
                return (playerData.GetInstance().selfData.playeName, hero.attrNode?.modelNode?.id ?? 0);
            default:
                return ("", 0);
        }
    }
}
