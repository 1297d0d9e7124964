/*
 * Draws the member list of the player's guild and offers the ways out of it. When the server's
 * member list arrives, ShowMembers sorts it, fills the scroll list, stores the head count in the
 * shared guild data and then lets ShowWaysOut choose between the dissolve and leave buttons. Those
 * buttons lead to AskToDissolve and AskToLeave, which send the request only after the player
 * confirms. The panel reacts when the answer comes back, not when the request goes out.
 */
using Harbour.Engine;

namespace Harbour.Game;

// Who is in the guild, who wants to be, and who leaves.
public sealed partial class UIHaveJoinSocietyPanel
{
    private const int ApplicationsCaption = 101240, HandedOver = 101977, Appointed = 102256;
    private const int DissolveHint = 101230, Dissolve = 101231, Keep = 101232, LeaveHint = 101233, Leave = 101234, Stay = 101235,
        NotAlone = 102168;
    private const int Hour = 3600;

    /// <summary>The red point's group for people at the door.</summary>
    private const int Applications = 30010000;

    private static bool IsOfficer => Guild.societyStatus is SocietyStatus.President or SocietyStatus.VicePresident;

    /// <summary>The player first, then who is there, then the others.</summary>
    public static List<SocietyMemberData> SortMemberDataList()
    {
        // OrderBy is stable, so members within a group keep the server's order. From [A away, B
        // there, self] comes self 1, B 2, A 3; these places, counted from 1, are written into the
        // shared member objects.
        var own = playerData.GetInstance().selfData.playerId;
        List<SocietyMemberData> sorted = [.. Guild.societyMemberlist.OrderBy(member =>
            member.playerId == own ? 0 : member.state ? 1 : 2)];
        foreach (var (place, member) in sorted.Index())
            member.index = place + 1;
        return sorted;
    }

    /// <summary>Hours that somebody who leaves waits for the next guild.</summary>
    private static string HoursOfWaiting() =>
        $"{(Tables.Row<GuildNode>(Guild.playerSocietyData.societyLevel)?.guild_quit_cd ?? 0) / Hour}";

    private static void AskToDissolve() => SocietyTexts.Ask(DissolveHint, HoursOfWaiting(), Dissolve, Keep, static () =>
    {
        // Checked again on confirming, because the head count can change while the question is
        // open.
        if (Guild.playerSocietyData.societyCurrentCount < 2)
            MessageController.Instance.Send(MessageID.union_disband_someone_req, C2SMessageType.ActiveWait);
        else
            Control.Tip(NotAlone);
    }, 1);

    private static void AskToLeave() => SocietyTexts.Ask(LeaveHint, HoursOfWaiting(), Leave, Stay,
        static () => MessageController.Instance.Send(MessageID.union_exits_someone_req, C2SMessageType.ActiveWait), 1);

    private static void TellNewPost()
    {
        // The post is read from what the friend tips hold, not from the answer. A new vice
        // president is announced as appointed only while the player is still president; posts
        // other than these two give no tip.
        var post = FriendItemInfoTips.SocietyPos;
        if (post == (int)SocietyStatus.President)
            Control.Tip(SocietyTexts.PostName(SocietyStatus.President) + TI18N.GetLang(HandedOver));
        else if (post == (int)SocietyStatus.VicePresident)
            Control.Tip(SocietyTexts.PostName(SocietyStatus.VicePresident)
                + TI18N.GetLang(Guild.societyStatus == SocietyStatus.President ? Appointed : HandedOver));
    }

    private void ShowMembers()
    {
        var (list, members) = (List("MemberScrollView/MemberMultList"), SortMemberDataList());
        list.InSize(members.Count, 1);
        list.Info([.. members]);
        // Must come before ShowWaysOut, which reads this count.
        Guild.playerSocietyData.societyCurrentCount = members.Count;
        // Only the first button is used, and only for officers; the others are switched off.
        foreach (var (place, button) in Object.Find("BtnManager")!.Children.Index())
        {
            button.Active = place == 0 && IsOfficer;
            if (place != 0 || !IsOfficer)
                continue;
            var way = button.GetComponent<GUISingleButton>()!;
            way.text = TI18N.GetLang(ApplicationsCaption);
            way.onClick = static () => Control.ShowGUI(UIPanelID.UIApplyforSocietyPanel);
        }

        ShowWaysOut();
    }

    /// <summary>A guildmaster who is alone ends the guild; everybody else leaves it.</summary>
    private void ShowWaysOut()
    {
        // A president with other members gets the leave button, not the dissolve button.
        var isAlone = Guild.societyStatus == SocietyStatus.President && Guild.playerSocietyData.societyCurrentCount <= 1;
        Object.Find("Title/DissolveSocietyBtn")!.Active = isAlone;
        Object.Find("Title/ExitSocietyBtn")!.Active = !isAlone && Guild.societyStatus != SocietyStatus.Null;
    }
}
