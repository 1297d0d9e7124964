using Harbour.Engine;

namespace Harbour.Game;

// All buttons lie in one low band: friends and what one tells them from the left, the hero's own deeds from the right. Who isn't there leaves no gap.
public sealed partial class FightTouch
{
    /// <summary>So much of the picture's lower edge belongs to it.</summary>
    internal const float BandHeight = 84;

    /// <summary>From one to the next: faces, calls, skills, great skills.</summary>
    private const float FaceStep = 60, CallStep = 56, SkillStep = 68, GreatStep = 74, BellStep = 60;

    /// <summary>The template leaves room for so many faces.</summary>
    private const int Faces = 3;

    private const float Pace = 900;

    private readonly Dictionary<SceneObject, float> homes = [];

    private void CloseRanks()
    {
        var sockets = Object.Find("Sockets").Alive()?.Children;
        var gap = 0f;
        for (var i = Skills - 1; i >= 0; i--)
        {
            Shift(skillBtns[i].Alive()?.Object, gap);
            Shift(sockets?.ElementAtOrDefault(i), gap);
            Shift(StickOf(skillBtns[i]).Alive()?.Object, gap);
            if (skillBtns[i].Alive() is { Object.Active: false })
                gap += i + 1 < Cheer.FirstGreatSkill ? SkillStep : GreatStep;
        }

        Shift(bellBtn.Alive()?.Object, gap);
        if (!HasBell)
            gap += BellStep;
        Shift(skillRestore.Alive()?.Object, gap);
        Shift(tdNewSkill.Alive()?.Object, gap);

        gap = ((UIManyPeople.instance.Alive()?.mAllHeroIcon.Count(static face => face.Object.Active) ?? 0) - Faces) * FaceStep;
        for (var i = FirstSummon; i < FirstSummon + Summons; i++)
        {
            Shift(GetSummonSlot(i).Alive()?.Object, gap);
            if (GetSummonSlot(i).Alive() is not { Object.Active: true })
                gap -= CallStep;
        }

        Shift(setFireBtn.Alive()?.Object, gap);
        Shift(clumpBtn.Alive()?.Object, gap);
        Shift(tpBtn.Alive()?.Object, gap); // on courts, where nobody takes orders
    }

    private void Shift(SceneObject? part, float by)
    {
        if (part == null)
            return;
        var at = part.LocalPosition;
        if (!homes.TryGetValue(part, out var home))
            homes[part] = home = at.X;
        if (at.X != home + by)
            part.LocalPosition = at with { X = part.Active ? Maths.MoveTowards(at.X, home + by, Time.RealDelta * Pace) : home + by };
    }
}
