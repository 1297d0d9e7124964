using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// One sees whose red ground it is: whoever has marked it turns to it, glows, has room around them and gathers until the blow falls.
public sealed partial class Bodies
{
    /// <summary>They glow like what they have marked: so much as it begins, and as it is full.</summary>
    private const float WarmAtFirst = 0.25f, Hottest = 0.55f;
    private static readonly Vector3 Hot = new(1, 0.2f, 0.05f);

    /// <summary>Others keep so many times as far from them.</summary>
    private const float RoomOfMakers = 1.4f;

    /// <summary>Each with the first mark of theirs to fill.</summary>
    private readonly List<(CharacterState Unit, EffectBossWarn Mark)> makers = [];

    private void FindMakers()
    {
        makers.Clear();
        if (CharacterManager.Steered is not { isDie: false } hero || Company.IsTalking || ThirdCamera.instance.Alive()?.Fallen != null)
            return;
        foreach (var mark in EffectBossWarn.Shown)
        {
            if (!mark.IsSeen || !mark.Threatens(hero))
                continue;
            foreach (var unit in mark.Makers)
            {
                if (!unit.IsStanding() || unit.state != Modestatus.Monster)
                    continue;
                var known = makers.FindIndex(one => one.Unit == unit);
                if (known < 0)
                    makers.Add((unit, mark));
                else if (mark.Lands < makers[known].Mark.Lands)
                    makers[known] = (unit, mark);
            }
        }
    }

    /// <summary>Where to somebody looks who has marked ground.</summary>
    private Vector3? MarkOf(CharacterState unit)
    {
        foreach (var (maker, mark) in makers)
        {
            if (maker == unit)
                return mark.Middle is var (from, along) ? from + along : null;
        }

        return null;
    }

    private void ShowMakers()
    {
        foreach (var (unit, mark) in makers)
        {
            if (unit.GetComponent<ModelRenderer>() is not { IsActiveAndEnabled: true } body)
                continue;
            var (from, along) = mark.Middle;
            body.Dye(Hot, Maths.Lerp(WarmAtFirst, Hottest, mark.Full));
            if (Time.Seconds < mark.SetsOff && body.TurnedOver == 0)
                body.WindUp(BlowOf(unit, mark, body), from + along - body.Foot, mark.SetsOff, isSmall: true);
        }
    }

    private static Blow BlowOf(CharacterState unit, EffectBossWarn mark, ModelRenderer body) => !mark.IsRound ? Blow.Charge
        : mark.Flies > 0 ? Blow.Leap
        : unit.IsShooter || !mark.Covers(body.Foot, GirthOf(body) + OutOfReach) ? Blow.Throw : Blow.Slam;
}
