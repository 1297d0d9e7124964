using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Somebody has taken some of the hero's skills, buttons and all.
public sealed partial class FightTouch
{
    private const float TakenSize = 1.1f;

    private readonly List<Taken> taken = [];

    private bool IsTaken(int index) => GetSkillBtn(index).Alive()?.Object is { } button && taken.Exists(one => one.Object == button);

    /// <summary>Whoever presses what somebody has taken sees it leap where they hold it, and reads what gets it back.</summary>
    /// <returns>It was taken.</returns>
    private bool Tug(SkillBtnCD button)
    {
        if (taken.Find(one => one.Object == button.Object) is not { } held)
            return false;
        held.Jolt();
        FightSounds.Say("too-early");
        DeedLine.Remind();
        return true;
    }

    /// <summary>The greatest skill that is still there goes off the screen to where somebody holds it.</summary>
    /// <returns>There was one.</returns>
    public bool Take(Func<Vector3> holder)
    {
        if (skillBtns.Take(Skills).LastOrDefault(button => button.Alive() is { IsActiveAndEnabled: true } && !taken.Exists(one => one.Object == button!.Object)) is not { } button)
            return false;
        StickOf(button).Alive()?.ForceHideAllSkill(); // what else the player has just pressed comes all the same
        button.GetCurSkillCD(); // it comes back ready, and one sees which it is
        taken.Add(Taken.By(holder, button.Object, TakenSize));
        return true;
    }

    /// <summary>Which skill was taken last, or so many before it, from 1 on; 0 if none is.</summary>
    internal int TakenSkill(int before = 0) => taken.Count > 0 ? Array.FindIndex(skillBtns, button => button.Alive()?.Object == taken[^(before % taken.Count + 1)].Object) + 1 : 0;

    /// <summary>A blow has shaken what was taken last: this much of its hold is gone.</summary>
    internal void Loosen(float share) => taken.LastOrDefault().Alive()?.Loosen(share);

    /// <summary>What was taken last comes back to its place, ready.</summary>
    public void GiveBack()
    {
        if (taken is not [.., var last])
            return;
        taken.RemoveAt(taken.Count - 1);
        last.Object.GetComponent<SkillBtnCD>().Alive()?.ResetCD(0);
        last.GiveBack();
    }
}
