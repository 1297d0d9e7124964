using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// One sees whose red ground it is: whoever has marked it turns to it, glows, has room around them and gathers until the blow falls, and a line of light leads from them to their mark, also from outside the picture.
public sealed partial class Bodies
{
    /// <summary>They glow like what they have marked: so much as it begins, and as it is full.</summary>
    private const float WarmAtFirst = 0.25f, Hottest = 0.55f;
    private static readonly Vector3 Hot = new(1, 0.2f, 0.05f);

    /// <summary>Others keep so many times as far from them.</summary>
    private const float RoomOfMakers = 1.4f;

    /// <summary>A shorter line tells nothing: they stand at their mark.</summary>
    private const float ShortestLine = 0.3f;

    /// <summary>Along a lane a light runs the way that they will come, so fast, and so long and wide: so one knows it also of whoever stands outside the picture.</summary>
    private const float RunsAlong = 9, LightLong = 1.6f, LightWide = 2.2f;

    private static readonly Colour LineColour = new(1, 0.4f, 0.25f), LightColour = new(1, 0.88f, 0.7f);

    /// <summary>Each with the first mark of theirs to fill.</summary>
    private readonly List<(CharacterState Unit, EffectBossWarn Mark)> makers = [];
    private readonly List<SceneObject> lines = [];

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
        var shown = 0;
        foreach (var (unit, mark) in makers)
        {
            if (unit.GetComponent<ModelRenderer>() is not { IsActiveAndEnabled: true } body)
                continue;
            var (from, along) = mark.Middle;
            body.Dye(Hot, Maths.Lerp(WarmAtFirst, Hottest, mark.Full));
            if (Time.Seconds < mark.SetsOff && body.TurnedOver == 0)
                body.WindUp(BlowOf(unit, mark, body), from + along - body.Foot, mark.SetsOff, isSmall: true);
            if (Time.Seconds >= mark.SetsOff)
                continue;
            if (along.Length() is > LightLong and var length)
            {
                var gone = Time.Seconds * RunsAlong % (length - LightLong);
                Draw(shown++, from + along * (gone / length), along, new Vector3(LightWide, 1, LightLong), LightColour);
                continue;
            }

            var way = BattleUtil.Flat(from - body.Foot);
            var far = way.Length() - mark.DepthAt(from) - GirthOf(body);
            if (far > ShortestLine)
                Draw(shown++, body.Foot + way * (GirthOf(body) / way.Length()), way, new Vector3(1, 1, far), LineColour);
        }

        for (var i = shown; i < lines.Count; i++)
            lines[i].Active = false;
    }

    private static Blow BlowOf(CharacterState unit, EffectBossWarn mark, ModelRenderer body) => !mark.IsRound ? Blow.Charge
        : mark.Flies > 0 ? Blow.Leap
        : unit.IsShooter || !mark.Covers(body.Foot, GirthOf(body) + OutOfReach) ? Blow.Throw : Blow.Slam;

    private void Draw(int n, Vector3 from, Vector3 way, Vector3 size, Colour colour)
    {
        if (n == lines.Count)
            lines.Add(new SceneObject(Signs.From, Object.Parent).LookLike(Signs.From));
        (lines[n].Position, lines[n].Angles, lines[n].LocalScale, lines[n].Active) = (from, new Vector3(0, Maths.Bearing(way), 0), size, true);
        var looks = lines[n].GetComponent<ModelRenderer>()!;
        (looks.Tint, looks.CastsShadow) = (colour, false);
    }
}
