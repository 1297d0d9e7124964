using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// In the open country: a fallen player waits a little, or gets up at the camp at once. It stays until they stand again.
/// </summary>
public sealed class UIDeadToReborn : GUIBase
{
    private const int ThenFree = 100038, Free = 100039;
    private const int Waited = 1, Early = 2;

    public SceneObject btnPlaceReborn, btnSafeReborn, content;
    public Label placeRebornCore, safeRebornCore, timesafeReborn;

    private static UIDeadToReborn? live;

    private uint fell, needed;
    private long shown = -1;

    public static UIDeadToReborn? GetInstance() => live.Alive();

    private long Left => Math.Max(0, (long)fell + needed - Auxiliary.GetNowTime());

    public override UIPanelID GetUIKey() => UIPanelID.UIDeadToReborn;

    /// <summary>The player has fallen. How long they wait depends on their level.</summary>
    public void show()
    {
        var row = Tables.Row<PlayerLevelUpNode>(playerData.GetInstance().selfData.level);
        (fell, needed, shown) = (Auxiliary.GetNowTime(), (uint)Math.Max(0, row?.resurrection_cd ?? 0), -1);
        content.Active = true;
        ShowTime();
    }

    /// <summary>The server has put the player back on their feet.</summary>
    public void Stand() => content.Active = false;

    /// <summary>
    /// At the camp: free after the wait, sooner if the server lets the player. Nothing is gone until they stand there.
    /// </summary>
    public void OnSafeReborn()
    {
        if (content.Active)
            ClientSendDataMgr.GetSingle().GetWalkSend()
                .SendPlayerRevive(0, 0, Left == 0 ? Waited : Early, playerData.GetInstance().selfData.hp);
    }

    protected override void Init()
    {
        base.Init();
        live = this;
        content.Active = false;
    }

    protected override void OnFrame()
    {
        if (content.Active)
            ShowTime();
    }

    private void ShowTime()
    {
        if (Left == shown)
            return;
        shown = Left;
        timesafeReborn.Text = shown > 0 ? shown.ToString(CultureInfo.InvariantCulture) + TI18N.GetLang(ThenFree)
            : TI18N.GetLang(Free);
    }
}
