using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the story's first levels the hero's skills come one by one. What isn't learnt yet has no button, and who is steered does without it, also on auto.
public sealed partial class FightTouch
{
    /// <summary>What the present skills' waits count while there are only one, two or three of them: one casts as often as later with all four.</summary>
    private static readonly float[] Quicker = [1, 0.5f, 0.65f, 0.85f, 1];

    private readonly bool[] comesLater = new bool[Skills];

    private float Quickened { get; set; } = 1;

    /// <summary>Until then the first skill, once it has grown, can follow itself.</summary>
    private float againUntil;

    /// <summary>How long the steered hero waits for a skill, as a share of its own wait; 0 for one that isn't learnt yet.</summary>
    internal static float WaitOf(SkillNode skill) => _instance.Alive() is not { } controls || skill.site is < 1 or > Skills ? 1
        : controls.comesLater[skill.site - 1] ? 0 : controls.Quickened;

    /// <summary>The first skill was used once, and may be used again at once: only then its wait begins.</summary>
    private bool FollowsItself(int index)
    {
        if (index != 1 || index == MutiSkillSite || GetSkillBtn(index).Alive() is not { } button)
            return false;
        var isSecond = Time.Seconds < againUntil;
        againUntil = 0;
        if (isSecond || !GrownSkills.Has(index))
            return false;
        againUntil = Time.Seconds + GrownSkills.AgainSeconds;
        button.StartMultiSegmentSkillCd(index, GrownSkills.AgainSeconds);
        return true;
    }

    /// <summary>Something is learnt in the midst of a fight: its button leaps up, and stays.</summary>
    internal SceneObject? Learn(int lesson)
    {
        var button = lesson switch
        {
            BattleKind.Focus => setFireBtn, BattleKind.Gather => clumpBtn,
            > BattleKind.Gather => GetSkillBtn(lesson - BattleKind.Gather), _ => (Component?)skillBtns[lesson - 1],
        };
        if (button == null)
            return null;
        if (lesson <= Skills)
        {
            comesLater[lesson - 1] = false;
            ShowSkill(lesson - 1);
            Quickened = Quicker[comesLater.Count(static later => !later)];
            for (var i = 1; i <= Skills; i++)
                InitSkillBtnState(skillBtns[i - 1], i, _heroIndex, false, 0, false);
        }

        if (lesson is BattleKind.Focus or BattleKind.Gather)
        {
            Show(button, IsTeam);
            return null; // friends fight beside one by themselves: nobody has to be told of it in the midst of that
        }

        if (button is SkillBtnCD skill)
            skill.ResetCD(0); // one tries it at once
        Show(button, true);
        button.Object.AddComponent<NewButton>();
        return button.Object;
    }

    private void HideUnlearnt()
    {
        for (var i = 0; i < Skills; i++)
        {
            comesLater[i] = !BattleKind.Knows(i + 1);
            if (comesLater[i])
                ShowSkill(i);
        }

        Quickened = Quicker[comesLater.Count(static later => !later)];
    }

    private void ShowSkill(int at)
    {
        Show(skillBtns[at], !comesLater[at]);
        if (Object.Find("Sockets").Alive()?.Children.ElementAtOrDefault(at) is { } socket)
            socket.Active = !comesLater[at];
    }
}

/// <summary>A button that has just been learnt, or is back, leaps up in its place, and over none beside it.</summary>
public sealed class NewButton : Component
{
    private const float Seconds = 0.6f, Large = 1.2f;

    private float since;

    protected override void OnFrame()
    {
        since += Time.RealDelta;
        var left = Math.Clamp(1 - since / Seconds, 0, 1);
        Object.LocalScale = new Vector3(1 + (Large - 1) * left * left);
        if (left <= 0)
            Destroy();
    }

    protected override void OnDestroyed()
    {
        if (Object != null)
            Object.LocalScale = Vector3.One;
    }
}
