using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Somebody has taken one of the hero's skills, button and all.
public sealed partial class FightTouch
{
    private TakenButton? taken;

    private bool IsTaken(int index) => taken != null && taken.Object == GetSkillBtn(index).Alive()?.Object;

    /// <summary>The greatest skill that is there goes off the screen to where somebody holds it.</summary>
    internal void Take(Func<Vector3> holder)
    {
        GiveBack();
        if (skillBtns.Take(Skills).LastOrDefault(static button => button.Alive() is { IsActiveAndEnabled: true }) is not { } button)
            return;
        EndAiming();
        taken = button.Object.AddComponent<TakenButton>();
        taken.Holder = holder;
    }

    /// <summary>It comes back to its place, ready.</summary>
    internal void GiveBack()
    {
        if (taken == null)
            return;
        taken.Object.GetComponent<SkillBtnCD>().Alive()?.ResetCD(0);
        taken.Holder = null;
        taken = null;
    }
}

/// <summary>A button that is somewhere in the fight, and not in its place.</summary>
public sealed class TakenButton : Component
{
    private const float Seconds = 0.55f, Size = 1.15f, Beat = 9, Swings = 14;

    private Vector3 place, left;
    private float since;
    private Func<Vector3>? holder;

    /// <summary>Who has it, in the world; nobody any more.</summary>
    internal Func<Vector3>? Holder
    {
        set => (holder, left, since) = (value, Object.LocalPosition, 0);
    }

    protected override void OnCreated() => place = Object.LocalPosition;

    protected override void OnFrame()
    {
        since += Time.RealDelta;
        var gone = Maths.Smooth(Math.Min(1, since / Seconds));
        var to = place;
        if (holder is { } held)
        {
            Object.Position = BattleUtil.WorldToScreenPoint(held());
            to = Object.LocalPosition with { Z = place.Z };
        }

        Object.LocalPosition = Vector3.Lerp(left, to, gone);
        Object.LocalScale = new Vector3(Maths.Lerp(holder == null ? Size : 1, holder == null ? 1 : Size, gone));
        Object.LocalAngles = new Vector3(0, 0, holder == null ? 0 : Swings * MathF.Sin(since * Beat));
        if (holder != null || gone < 1)
            return;
        Destroy();
        Object.AddComponent<NewButton>();
    }
}
