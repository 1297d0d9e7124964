using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Somebody has taken one of the hero's skills, button and all.
public sealed partial class FightTouch
{
    private Taken? taken;

    private bool IsTaken(int index) => taken != null && taken.Object == GetSkillBtn(index).Alive()?.Object;

    /// <summary>The greatest skill that is there goes off the screen to where somebody holds it.</summary>
    internal void Take(Func<Vector3> holder)
    {
        GiveBack();
        if (skillBtns.Take(Skills).LastOrDefault(static button => button.Alive() is { IsActiveAndEnabled: true }) is not { } button)
            return;
        EndAiming();
        taken = Taken.By(holder, button.Object, 1.15f);
    }

    /// <summary>It comes back to its place, ready.</summary>
    internal void GiveBack()
    {
        if (taken == null)
            return;
        taken.Object.GetComponent<SkillBtnCD>().Alive()?.ResetCD(0);
        taken.GiveBack();
        taken = null;
    }
}
