using Harbour.Engine;

namespace Harbour.Game;

// The fourth skill of the player's own hero is what one has waited for: the place draws breath with them, dims, and lets go as it lands. The picture stays as it is: one needs to see what is around.
public sealed partial class ThirdCamera
{
    /// <summary>It waits for no blow longer than that.</summary>
    private const float Longest = 2.2f;

    /// <summary>So much of its light the place keeps before the blow, and so bright it is for a moment as it lands.</summary>
    private const float DimInBreath = 0.52f, Flash = 1.18f;

    /// <summary>A skill whose movement is longer than this goes on after its first blow: until it ends it has a dim place to shine in.</summary>
    private const float Shines = 3.2f, DimAsItShines = 0.34f;

    /// <summary>It is grand once: from the second one in a level on the place loses only so much of that light.</summary>
    private const float NextTimes = 0.45f;
    private int greatOnes;

    /// <summary>Whatever state comes with the skill, the hero keeps their colours.</summary>
    private const float DyeInBreath = 0.15f;

    private float letsGoAt;
    private bool isGreat, hasLanded, shines;

    /// <summary>The player's hero holds a light, and goes on holding it.</summary>
    internal bool IsShining => isGreat && shines;

    /// <summary>The blow lands now: the place answers.</summary>
    internal void LetGo()
    {
        if (!isGreat || hasLanded)
            return;
        hasLanded = true;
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
    }

    /// <summary>How much light the place has at most.</summary>
    private float LightOfBreath => Maths.Lerp(1, !isGreat ? 1 : shines ? DimAsItShines : !hasLanded && Time.Seconds < letsGoAt ? DimInBreath : 1, greatOnes > 1 ? NextTimes : 1);
}
