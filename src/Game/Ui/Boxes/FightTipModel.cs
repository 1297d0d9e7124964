using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Shows how the fight power changes: the number counts from the old value to the new one. Changes that come meanwhile are
/// shown one after another.
/// </summary>
public sealed class FightTipModel : Singleton<FightTipModel>
{
    private const string Path = "Prefab/UIPanel/FightTip";
    private const float mDestroyTime = 1.5f;
    private const float mAlphaTime = 1;

    /// <summary>A change takes about so many frames, however large it is.</summary>
    private const float baseSpeed = 49;

    private readonly List<FightData> fightData = [];
    private SceneObject? objPanle;
    private Label fight;
    private Label upOrDown;
    private SceneObject? effect;
    private FadeTween twAlpha;

    public enum FightTipType { Up = 0, Down = 1 }

    public void InitUI(int oldFight, int newFight, string title)
    {
        if (oldFight == newFight || Game.Instance is not { } game)
            return;
        var isNew = objPanle == null;
        if (isNew && !Open(title))
            return;
        fightData.Add(new FightData(oldFight, newFight));
        if (isNew)
            game.StartRoutine(Play(objPanle!));
    }

    private bool Open(string title)
    {
        // What a scene change cut short isn't shown any more.
        fightData.Clear();
        var panel = GUIManager.Instance.CreatPrefab(Path, null, null);
        if (panel == null)
            return false;
        objPanle = panel;
        twAlpha = panel.GetOrAddComponent<FadeTween>();
        fight = panel.Find<Label>("Fight");
        upOrDown = panel.Find<Label>("Up");
        panel.Find<Label>("attackLabel").Text = title;
        effect = panel.Find("UI_equip_zhanli");
        return true;
    }

    /// <summary>Counts, rests, fades and goes; begins anew when another change came.</summary>
    private IEnumerator Play(SceneObject panel)
    {
        ShowEffect(true);
        while (panel != null)
        {
            while (fightData.Count > 0 && panel != null)
            {
                Count(fightData[0]);
                yield return null;
            }

            yield return Wait.Seconds(mDestroyTime);
            if (fightData.Count > 0 || panel == null)
                continue;
            twAlpha.PlayForward();
            yield return Wait.Seconds(mAlphaTime);
            if (panel == null)
                continue;
            if (fightData.Count == 0)
            {
                panel.Destroy();
                objPanle = null;
                yield break;
            }

            twAlpha.Enabled = false;
            twAlpha.ResetToStart();
            ShowEffect(false);
            ShowEffect(true);
        }
    }

    private void Count(FightData data)
    {
        data.oldFight = Math.Abs(data.newFight - data.oldFight) > Math.Abs(data.setp) ? data.oldFight + data.setp : data.newFight;
        fight.Text = FerrowUtil.Amount(data.oldFight);
        upOrDown.Text = (data.type == FightTipType.Up ? "[5BF83A]+" : "[FF4D4D]") + FerrowUtil.Amount(data.differenceValue);
        if (data.oldFight == data.newFight)
            fightData.RemoveAt(0);
    }

    private void ShowEffect(bool isShown)
    {
        if (effect != null)
            effect.Active = isShown;
    }

    /// <summary>One change, and how far it has been shown.</summary>
    private sealed class FightData(int oldFight, int newFight)
    {
        public readonly int newFight = newFight;
        public readonly int differenceValue = newFight - oldFight;
        public readonly FightTipType type = oldFight > newFight ? FightTipType.Down : FightTipType.Up;
        public readonly int setp = StepOf(newFight - oldFight);

        /// <summary>The value that is shown now.</summary>
        public int oldFight = oldFight;

        private static int StepOf(int way) => (int)MathF.Round(way / baseSpeed) is not 0 and var step ? step : Math.Sign(way);
    }
}
