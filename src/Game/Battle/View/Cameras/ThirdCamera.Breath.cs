using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The fourth skill of the player's own hero is what one has waited for: the picture draws breath with them, near and in a dim place, and lets go as it lands.
public sealed partial class ThirdCamera
{
    /// <summary>The share of the way to the fight by which the picture comes nearer, and before a boss, of whom one has to see all.</summary>
    private const float Nearer = 0.28f, NearerBeforeBoss = 0.17f;

    /// <summary>So far it turns from the middle of the fight to that between the hero and whom they strike, who may be so far away, and so soon. What they lift has room above.</summary>
    private const float ToTheTwo = 0.8f, TwoApart = 2.6f, ToTheTwoSeconds = 0.15f, Lifted = 0.25f;

    /// <summary>Seconds in which it comes near, stays there as the blow lands, and is back. It waits for no blow longer than that.</summary>
    private const float BreathesIn = 0.4f, Holds = 0.1f, BreathesOut = 0.32f, Longest = 2.2f;

    /// <summary>So much of its light the place keeps before the blow, and so bright it is for a moment as it lands.</summary>
    private const float DimInBreath = 0.52f, Flash = 1.18f;

    /// <summary>A skill whose movement is longer than this goes on after its first blow: until it ends it has a dim place to shine in.</summary>
    private const float Shines = 3.2f, DimAsItShines = 0.62f;

    /// <summary>Whatever state comes with the skill, the hero keeps their colours.</summary>
    private const float DyeInBreath = 0.15f;

    private float breath, letsGoAt;
    private bool isGreat, hasLanded, shines;
    private Vector3 theTwo, theTwoPace;

    /// <summary>How much nearer the picture is for it, from 0 to 1: it sets off softly and arrives softly.</summary>
    private float Breath => breath * breath * (3 - 2 * breath);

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
        isGreat = !IsAmongPeople && !isPraising && talkers.Count == 0 && Fallen == null && player.GetComponent<CharacterState>().Alive() is { isDie: false, IsMainHero: true, mCurSkillStatus: SkillStatus.skill4 };
        if (isGreat && !wasGreat)
            (letsGoAt, hasLanded, shines) = (Time.Seconds + Longest, false, false);
        var isNear = isGreat && Time.Seconds < letsGoAt;
        breath = Time.Frame <= cutUntil ? 0 : Maths.MoveTowards(breath, isNear ? 1 : 0, Time.Delta / (isNear ? BreathesIn : BreathesOut));

        // Who leaps to somebody is there at once: the picture isn't.
        var way = player.GetComponent<CharacterState>().Alive()?.attackTarget.Alive() is { } target ? BattleUtil.Flat(target.Object.Position - player.Position) : Vector3.Zero;
        var middle = player.Position + way * (Math.Min(1, TwoApart / Math.Max(way.Length(), 0.01f)) / 2);
        if (breath == 0)
            (theTwo, theTwoPace) = (middle, Vector3.Zero);
        theTwo = Maths.SmoothDamp(theTwo, middle, ref theTwoPace, ToTheTwoSeconds, Time.Delta);
    }

    /// <summary>How much light the place has at most.</summary>
    private float LightOfBreath => !isGreat ? 1 : shines ? DimAsItShines : !hasLanded && Time.Seconds < letsGoAt ? DimInBreath : 1;

    /// <summary>Where one looks.</summary>
    private Vector3 Watched(SceneObject player) => Vector3.Lerp(player.Position + room, theTwo, ToTheTwo * Breath) + new Vector3(0, _heightOfSet + Lifted * Breath, 0);
}
