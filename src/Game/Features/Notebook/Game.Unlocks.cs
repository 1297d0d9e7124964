using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

// Announces functions that the player has unlocked.
public partial class Game
{
    /// <summary>
    /// Announces the first function that has been unlocked and not yet announced. Outside the city the battle is left for that.
    /// </summary>
    public void IsShowUnlock()
    {
        if (playerData.GetInstance().mUnloc is not [var first, ..])
            return;
        Time.Factor = 1;
        if (GameLibrary.IsMajorScene())
        {
            Control.HideGUI(true);
            ShowUpgradeEffectPanel.Instance.SetUpgradeData(first);
        }
        else
        {
            Global.backPanelParameter = null;
            UITheBattle.instance.Alive()?.OnLeaveBtnClick();
        }

        if (GameLibrary.IsMajorOrYwScene() && Camera.Main.Alive()?.GetComponent<BlurEffect>() is { } blur)
            blur.Enabled = false;
    }

    /// <summary>Announces it wherever the player is.</summary>
    public void IsShowUnlockNotNeedBackMajor()
    {
        if (playerData.GetInstance().mUnloc is not [var first, ..])
            return;
        Time.Factor = 1;
        Control.HideGUI(true);
        ShowUpgradeEffectPanel.Instance.SetUpgradeData(first);
    }

    /// <summary>While somebody speaks, the announcement waits for the end; after some dialogues there is none.</summary>
    public IEnumerator DelayShowUnlock()
    {
        yield return Wait.Seconds(0.5f);
        var tasks = TaskManager.Single();
        if (tasks.CurrentShowDialogItem is not { } dialogue)
            yield break;
        var isLast = dialogue.user is [_, _, 2, ..];
        playerData.GetInstance().UnlockSystem = isLast || tasks.itemlist.Count > 0 ? null : IsShowUnlock;
    }
}
