using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whoever steers against a guest of the story, or of its first night, sees both: where he stands before the hero the eye goes calmly round the fight, no further than until they are side by side, and comes back for each of his own games.
// Any other boss is seen face to face: once the hero has gone past him, the eye walks after them in one calm go, and stays there, but never while marked ground is out.
public sealed partial class ThirdCamera
{
    /// <summary>So far aside from where one looks, in degrees and as the hero sees him, a boss may stand before the eye sets off, and so far he is when it arrives.</summary>
    private const float MostAside = 80, Aside = 35;

    /// <summary>Right beside the hero he is on another side with each step.</summary>
    private const float AtHand = 0.7f;

    /// <summary>So long one waits for them to walk on by themselves.</summary>
    private const float AroundPatience = 0.4f;

    /// <summary>How fast it walks, in degrees a second, and how gently it sets off and arrives.</summary>
    private const float AroundPace = 28, AroundEase = 60, Arriving = 1.2f;

    /// <summary>So long after the last mark the hero may still be on the way out of it.</summary>
    private const float Dodging = 0.7f;

    /// <summary>The hero needs so much room beside a guest, and of one who is right at him it is enough to be so far around him, in degrees. The eye sees so far ahead where both go.</summary>
    private const float BesideGuest = 0.4f, NearlyBeside = 80, TurnsAhead = 0.4f, Runs = 1;

    /// <summary>For the hero to be seen it goes so much faster.</summary>
    private const float Quicker = 1.6f;

    /// <summary>A guest's own game is put up as the place is made to be seen, and one looks at it from there.</summary>
    private BossTurn? game;

    private float around, aroundPace, side, stoodWellAt, markedAt = float.NegativeInfinity;

    /// <summary>From where one looks, in degrees: as the place has it, and walked around from there.</summary>
    private float Facing => _flatAngle + around;

    /// <summary>Somebody steers in the story or on its first night: no guest stands between them and the player.</summary>
    private static bool SeesBoth => (StoryRules.IsStory || SceneBaseManager.instance.Alive() is { IsLesson: true }) && CharacterManager.playerCS.Alive() is { pm.isAutoMode: false };

    /// <summary>One looks again as the place is made to be seen. The next picture is another one.</summary>
    public void LookAhead() => around = aroundPace = side = 0;

    private void WalkAround(SceneObject player)
    {
        if (EffectBossWarn.Shown.Count > 0)
            markedAt = Time.Seconds;
        var isDodging = Time.Seconds - markedAt < Dodging;
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } boss)
            side = 0;
        else if (SeesBoth)
            SeeBoth(player);
        else if (!isDodging && FootOf(boss.Object) - FootOf(player) is var way && way.Length() is > AtHand and < BossNear)
            KeepBeyond(MathF.Atan2(-way.Z, -way.X) / Maths.Radians - _flatAngle);
        var (left, quick) = SeesBoth ? (Maths.DeltaAngle(around, side), Quicker) : (isDodging ? 0 : Maths.DeltaAngle(around, side), 1);
        aroundPace = Maths.MoveTowards(aroundPace, Math.Clamp(left * Arriving, -AroundPace, AroundPace) * quick, AroundEase * quick * Time.Delta);
        around += aroundPace * Time.Delta;
    }

    /// <summary>Looks from the nearest side from which he doesn't hide the hero. Whoever runs off red ground goes on as they see it.</summary>
    private void SeeBoth(SceneObject player)
    {
        if (SeenGuest?.Object is not { } guest || player.GetComponent<CharacterState>().Alive() is not { } hero)
            return;
        if (guest.GetComponent<Boss_AI>().Alive()?.Turn is var turn && turn != game)
            (game, side) = (turn, turn == null ? side : 0);
        if (herosPace.Way.Length() > Runs && EffectBossWarn.IsMarkedFor(hero, player.Position))
            return;
        var way = BattleUtil.Flat(FootOf(player) - FootOf(guest) + (herosPace.Way - guestsPace.Way) * TurnsAhead);
        var (far, half, behind) = (way.Length(), (HalfOf(guest) + ReachOf(guest)) / 2, MathF.Atan2(-way.Z, -way.X) / Maths.Radians - _flatAngle);
        var hides = half + (HeightOf(guest) - Breast) / MathF.Tan(_angle * Maths.Radians);
        var free = far > hides ? 0 : Math.Min(MathF.Asin(Math.Min((half + BesideGuest) / far, 1)) / Maths.Radians, NearlyBeside);
        var off = Maths.DeltaAngle(behind, side);
        if (Math.Abs(off) < free)
            side += MathF.CopySign(free, off) - off;
    }

    /// <param name="where">The side from which he stands right behind the hero.</param>
    private void KeepBeyond(float where)
    {
        var aside = Maths.DeltaAngle(side, where);
        if (Math.Abs(aside) <= MostAside)
            stoodWellAt = Time.Seconds;
        else if (Time.Seconds - stoodWellAt > AroundPatience)
            side += aside - MathF.CopySign(Aside, aside);
    }
}
