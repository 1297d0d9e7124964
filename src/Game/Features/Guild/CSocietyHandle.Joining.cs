/*
 * Takes in the message that the player's own standing in a guild has changed.
 * PlayerSocietyInfoUpdate stores the guild's id, name and post, then lets the kind of change
 * decide about the membership flags, the name over the hero and the panel to open.
 */
using Harbour.Engine;

namespace Harbour.Game;

// The player comes into a guild, gets another post there, or is out.
public sealed partial class CSocietyHandle
{
    private const int HasJoined = 1, IsOut = 2, HasPost = 3, Returns = 4;

    private static bool PlayerSocietyInfoUpdate(CReadPacket packet)
    {
        var what = AscertainUtil.TryGetInt(packet.data, "tp", 0);
        Guild.mySocityID = AscertainUtil.TryGetLong(packet.data, "ui", 0);
        Guild.societyName = AscertainUtil.TryGetString(packet.data, "un", "");
        Guild.societyStatus = PostOf(packet.data);
        // Other kinds of change update only the id, name and post above, and leave membership and
        // panels alone.
        if (what is not (HasJoined or IsOut or HasPost or Returns))
            return true;
        // Both flags are set together; joining, a new post and a return all count as being in a
        // guild.
        Guild.isJoinSociety = PlayerDataManager.Single().isHaveSociety = what != IsOut;
        if (SetMainHeroName.Instance.Alive() is { } names)
            names.RefreshSocietyName();
        if (what == HasJoined)
            GoIn();
        else if (what == Returns)
            Control.ShowGUI(UIPanelID.UIHaveJoinSocietyPanel, EnumOpenUIType.Fullscreen, false, null);
        return true;
    }

    /// <summary>Whoever waits before the guilds' doors, or looks at one of their members, is led in.</summary>
    private static void GoIn()
    {
        // Remembered up front, because the card is closed only after the guild's panel has been
        // opened.
        var isAtCard = IsOpen(UIPanelID.FriendItemInfoTips);
        if (!isAtCard && !IsOpen(UIPanelID.UINotJoinSocietyPanel))
            return;
        Control.ShowGUI(UIPanelID.UIHaveJoinSocietyPanel, EnumOpenUIType.Fullscreen, false, null);
        if (isAtCard)
            Control.HideGUI(UIPanelID.FriendItemInfoTips);
        Tip(LetIn);

        static bool IsOpen(UIPanelID panel) => Control.GetUIObject(panel) is { Active: true };
    }
}
