using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The fourth skill of the player's own hero is what one has waited for: the place draws breath with them, dims, and lets go as it lands. Before a guest the picture comes nearer, too; in a crowd or on the way one needs to see what is around.
public sealed partial class ThirdCamera
{
    /// <summary>The share of the way to hero and guest by which the picture comes nearer: one has to see all of him.</summary>
    private const float Nearer = 0.17f;

    /// <summary>What they lift has room above.</summary>
    private const float Lifted = 0.25f;

    /// <summary>By these steps it comes less near, until hero, boss and whom they strike have room, and so soon it makes that room.</summary>
    private const float LessNear = 0.25f, LessNearSeconds = 0.3f;

    /// <summary>Seconds in which it comes near, stays there as the blow lands, and is back. It waits for no blow longer than that.</summary>
    private const float BreathesIn = 0.5f, Holds = 0.1f, BreathesOut = 0.8f, Longest = 2.2f;

    /// <summary>So much of its light the place keeps before the blow, and so bright it is for a moment as it lands.</summary>
    private const float DimInBreath = 0.52f, Flash = 1.18f;

    /// <summary>A skill whose movement is longer than this goes on after its first blow: until it ends it has a dim place to shine in.</summary>
    private const float Shines = 3.2f, DimAsItShines = 0.34f;

    /// <summary>It is grand once: from the second one in a level on the place loses only so much of that light.</summary>
    private const float NextTimes = 0.45f;
    private int greatOnes;

    /// <summary>Whatever state comes with the skill, the hero keeps their colours.</summary>
    private const float DyeInBreath = 0.15f;

    private float breath, nearest, letsGoAt;
    private bool isGreat, hasLanded, shines;

    /// <summary>The player's hero holds a light, and goes on holding it.</summary>
    internal bool IsShining => isGreat && shines;

    /// <summary>How much nearer the picture is for it, from 0 to 1: it sets off softly and arrives softly.</summary>
    private float Breath => breath * breath * (3 - 2 * breath) * nearest;

    /// <summary>The blow lands now: the place answers.</summary>
    internal void LetGo()
    {
        if (!isGreat || hasLanded)
            return;
        (hasLanded, letsGoAt) = (true, Time.Seconds + Holds);
        shines = _MainPlayer.Alive()?.GetComponent<Animator>().Alive()?.Current().Length > Shines;
        if (m_Camera != null && !shines)
            m_Camera.Backdrop = Flash;
    }

    private void DrawBreath(SceneObject player)
    {
        var wasGreat = isGreat;
        isGreat = !IsAmongPeople && !isPraising && talkers.Count == 0 && Fallen == null && player.GetComponent<CharacterState>().Alive() is { isDie: false, IsMainHero: true, IsAtGreatSkill: true };
        if (isGreat && !wasGreat)
            (letsGoAt, hasLanded, shines, greatOnes) = (Time.Seconds + Longest, false, false, greatOnes + 1);
        var isNear = isGreat && HasBoss && Time.Seconds < letsGoAt;
        breath = Time.Frame <= cutUntil ? 0 : Maths.MoveTowards(breath, isNear ? 1 : 0, Time.Delta / (isNear ? BreathesIn : BreathesOut));
        if (isNear)
            nearest = Maths.MoveTowards(breath == 0 ? 1 : nearest, NearestForAll(player), breath == 0 ? 1 : Time.Delta / LessNearSeconds);
    }

    /// <summary>How near the picture may come without losing the hero, a boss, or whom the hero strikes: who shoots stands far from them.</summary>
    private float NearestForAll(SceneObject player)
    {
        var boss = GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } guest && (FootOf(guest.Object) - player.Position).Length() < BossNear ? guest.Object : null;
        var struck = player.GetComponent<CharacterState>().Alive()?.attackTarget.Alive()?.Object;
        var share = 1f;
        while (share > 0 && !(IsSeen(player) && IsSeen(boss) && IsSeen(struck)))
            share -= LessNear;
        return share;

        bool IsSeen(SceneObject? one)
        {
            if (one == null)
                return true;
            var (watched, half) = (Watched(player, share), HalfHeight);
            var eye = Goal(watched, overHills, share);
            var forward = Vector3.Normalize(watched - eye);
            var right = Maths.RightOf(forward with { Y = 0 });
            var (foot, height) = (FootOf(one) - eye, HeightOf(one));
            var (feet, head) = (Seen(foot), Seen(foot + Vector3.UnitY * height));
            var side = one == boss ? Math.Abs(Seen(foot + right * HalfOf(one)).X - feet.X) : 0;
            return Math.Abs(feet.X) + side < FreeAside && feet.Y > -FreeBelow && head.Y < FreeAbove;

            Vector2 Seen(Vector3 way) => new Vector2(Vector3.Dot(way, right) * Input.ScreenHeight / Input.ScreenWidth, Vector3.Dot(way, Vector3.Cross(forward, right))) / (half * Math.Max(Vector3.Dot(way, forward), 0.1f));
        }
    }

    /// <summary>How much light the place has at most.</summary>
    private float LightOfBreath => Maths.Lerp(1, !isGreat ? 1 : shines ? DimAsItShines : !hasLanded && Time.Seconds < letsGoAt ? DimInBreath : 1, greatOnes > 1 ? NextTimes : 1);

    /// <summary>Where one looks: the hero grows where they stand.</summary>
    private Vector3 Watched(SceneObject player) => Watched(player, Breath);

    private Vector3 Watched(SceneObject player, float near) => player.Position + room * (1 - near * Nearer) + new Vector3(0, _heightOfSet + Lifted * near, 0);
}
