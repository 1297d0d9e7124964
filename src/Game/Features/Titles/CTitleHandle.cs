/*
 * Brings the player's role data in line with what the server says about titles. A list message
 * rebuilds the held titles and the worn one; a wear message changes only the worn one and then
 * redraws the titles panel if it is open. Both change the data before they refresh any display,
 * because the displays read it.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about titles.</summary>
public sealed class CTitleHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int PutOn = 1;
    private const int TakeOff = 2;

    private static Roledata Role => playerData.GetInstance().selfData;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_title_list_ret, GetTitleListResult);
        RegistHandle(MessageID.common_title_wear_or_takeoff_ret, ChangeTitleStateResult);
    }

    /// <summary>The titles that the player has: number, both halves of when they end, and whether it is worn.</summary>
    private static bool GetTitleListResult(CReadPacket packet)
    {
        if (packet.GetInt("ret") != 0)
            return false;
        // A reply without a list leaves the held titles alone, whereas an empty list clears them.
        if (packet.data?.GetValueOrDefault("titleInfo") is not Array titles)
            return true;
        // The old numbers are copied before the clearing, to tell below which titles are new.
        var known = Role.playerTitleDic.Keys.ToHashSet();
        Role.playerTitleDic.Clear();
        // Nothing counts as worn unless an entry of the new list says so.
        Wear(0);
        foreach (var title in titles)
        {
            if (Json.Numbers<int>(title) is not [var id, var high, var low, var isWorn])
                continue;
            // The cast to uint keeps a negative low half from filling the high half with ones: 1
            // and -1 give 8589934591, not -1.
            Role.playerTitleDic[id] = (((long)high << 32) | (uint)low).ToString(CultureInfo.InvariantCulture);
            if (isWorn == 1)
                Wear(id);
            // The flag is set only after the loop, so a first list doesn't announce titles as
            // newly earned.
            if (Role.hasTitles && !UI_Setting.IsQuiet && !known.Contains(id) && Tables.Row<TitleNode>(id) is { } row)
                Control.Tip(string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("TitleEarned"), row.titlename));
        }

        Role.hasTitles = true;

        SetMainHeroName.Instance.Alive()?.RefreshTitleName();
        return true;
    }

    private static bool ChangeTitleStateResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return true;
        var (title, what, panel) = (packet.GetInt("titleId"), packet.GetInt("oprType"), UIPlayerTitlePanel.Instance);
        // Taking off ignores the title's number. Putting on a title that isn't held changes
        // nothing and shows no prompt.
        if (what == TakeOff)
            Wear(0);
        else if (what == PutOn && Role.playerTitleDic.ContainsKey(title))
            Wear(title);
        else
            return true;
        SetMainHeroName.Instance.Alive()?.RefreshTitleName();
        if (panel == null)
            return true;
        panel.ShowPrompt(TI18N.GetLang(what == PutOn ? 101980 : 101981));
        panel.RefreshPanel();
        return true;
    }

    private static void Wear(int id) =>
        (Role.playerTitleId, Role.playerTitleName) = (id, Tables.Row<TitleNode>(id)?.titlename ?? "");
}
