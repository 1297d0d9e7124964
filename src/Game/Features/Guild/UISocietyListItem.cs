/*
 * Draws one guild of the list and lets the player join, withdraw the request or open the guild's
 * page. Info stores the guild and fills the labels, and RefreshButtons picks one of the two
 * buttons from the applications held by SocietyManager. The clicks pass through Choose, which
 * marks this row in the panel before it acts.
 */
using System.Globalization;

namespace Harbour.Game;

/// <summary>A guild in the list, which the player can ask to join.</summary>
public sealed class UISocietyListItem : GUISingleItemList
{
    public GUISingleSprite icon;
    public GUISingleLabel societyID, societyName, societyLevel, presidentName, societyPlayerCount, societyJoinLevel;
    public GUISingleButton CanelJoinBt, joinBtn;
    public SocietyData? societyData;

    public override void Info(object? obj)
    {
        // Anything but a SocietyData clears the stored guild, which makes Choose ignore clicks;
        // the labels and buttons stay as they were.
        societyData = obj as SocietyData;
        if (societyData is not { } guild)
            return;
        icon.spriteName = guild.societyIcon;
        societyID.text = guild.societyID.ToString(CultureInfo.InvariantCulture);
        societyName.text = ChatText.Name(guild.societyName);
        societyLevel.text = $"{guild.societyLevel}";
        presidentName.text = ChatText.Name(guild.presidentName);
        societyPlayerCount.text = $"{guild.societyCurrentCount}/{guild.societyMaxCount}";
        societyJoinLevel.text = $"{guild.minLevel}";
        RefreshButtons();
    }

    /// <summary>Shows whether the player has asked to join.</summary>
    public void RefreshButtons()
    {
        // A missing guild or a missing list of applications counts as not asked, so the join
        // button shows.
        var isAsked = societyData != null
            && SocietyManager.Single().playerApplicationSocietyList?.Contains((int)societyData.societyID) == true;
        (joinBtn.Object.Active, CanelJoinBt.Object.Active) = (!isAsked, isAsked);
    }

    protected override void InitItem()
    {
        // The guild is handed over at the time of the click, so a row that Info has filled again
        // acts on its newest guild.
        joinBtn.onClick = () => Choose(static (panel, guild) => panel.Join(guild.societyID));
        CanelJoinBt.onClick = () =>
            Choose(static (_, guild) => MessageController.Instance.Send(MessageID.id_c2g_player_cancel_apply_request,
            new JsonMap { ["unionid"] = guild.societyID }, C2SMessageType.ActiveWait));
    }

    protected override void OnComponentClick() =>
        Choose(static (_, guild) => Control.ShowGUI(UIPanelID.UISocietyInfoPanel, [guild]));

    private void Choose(Action<UINotJoinSocietyPanel, SocietyData> then)
    {
        if (societyData is not { } guild || UINotJoinSocietyPanel.Instance is not { } panel)
            return;
        // Set before the action runs, so that the panel already knows which row was clicked.
        panel.currentClickItem = this;
        then(panel, guild);
    }
}
