/*
 * Shows the details of one guild that is passed in as a parameter, and lets the player apply to it
 * through the panel that lists the guilds.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A guild seen from outside, with the way to ask for a place in it.</summary>
public sealed class UISocietyInfoPanel : GUIBase
{
    public GUISingleSprite societyIcon;
    public GUISingleLabel societyName, societyID, presidentName, societyLevel;
    public GUISingleProgressBar contributionSlider;
    public GUISingleButton joinBtn;
    public SocietyData? societyData;

    public override UIPanelID GetUIKey() => UIPanelID.UISocietyInfoPanel;

    protected override void SetUI(object?[]? uiParams)
    {
        // Opening without a guild keeps the one shown before.
        societyData = uiParams is [SocietyData guild, ..] ? guild : societyData;
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        Notices.Of(Object.Find("Mask")!).Click = _ => Control.HideGUI(GetUIKey());
        joinBtn.onClick = () =>
        {
            // The request goes through the list panel, so nothing is sent when that panel does not
            // exist.
            Control.HideGUI(GetUIKey());
            if (societyData != null)
                UINotJoinSocietyPanel.Instance?.Join(societyData.societyID);
        };
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (societyData is not { } guild)
            return;
        societyIcon.spriteName = guild.societyIcon;
        societyName.text = ChatText.Name(guild.societyName);
        societyID.text = $"ID:{guild.societyID}";
        presidentName.text = ChatText.Name(guild.presidentName);
        societyLevel.text = $"{guild.societyLevel}";
        Object.Find<GUISingleLabel>("Manifesto/SocietyManifesto").text = ChatText.Plain(guild.societyManifesto);

        var needed = Tables.Row<GuildNode>(guild.societyLevel)?.guild_exp ?? 0;
        contributionSlider.state = ProgressState.STRING;
        // A level without a table row gives 0, which is raised to 1 so that the bar never gets an
        // empty range.
        contributionSlider.InValue(guild.contributionValue, Math.Max(1, needed));

        // No list counts as not having applied. Cancelled applications are stored as -1 and so no
        // longer match the guild's ID, which brings the join button back.
        var isAsked = SocietyManager.Single().playerApplicationSocietyList?.Contains((int)guild.societyID) == true;
        (joinBtn.Object.Active, Object.Find("Applyforing")!.Active) = (!isAsked, isAsked);
    }
}
