using Harbour.Engine;

namespace Harbour.Game;

// In a fight whoever is steered springs off with the first step, and to whom a press is for: one sees at once that it was heard.
public partial class PlayerMotion
{
    /// <summary>So many times as fast as they run, and for how long when they only set off.</summary>
    private const float Springs = 2, SetsOffFor = 0.3f;

    /// <summary>The same on the way to whom a skill is for: it is one leap, so that it strikes while one still has the key in mind.</summary>
    private const float Leaps = 3;

    /// <summary>They are on such a leap.</summary>
    internal bool IsLeaping => cs.Haste == 1 && CharacterManager.IsOnTheWay(cs) && CharacterManager.instance!.IsComingToCast;

    /// <summary>The same to whom a press for a blow is for. Whoever holds a direction, too, goes on running.</summary>
    internal bool IsLunging => cs.Haste == 1 && CharacterManager.IsOnTheWay(cs) && !CharacterManager.instance!.IsComingToCast && FightTouch.SwungAt > BlowAt
        && !TouchHandler.GetInstance().IsTouched(TOUCH_KEY.Run);

    private float setOffAt = float.MinValue;

    /// <summary>How fast they go now. Between fights all run, and whoever tiptoes or is carried keeps to that.</summary>
    private float Pace => cs.moveSpeed * (cs.Haste == 1 && cs == CharacterManager.Steered && StoryRules.IsStory ? Spring : cs.Haste);

    /// <summary>Who only holds the key walks from one to the next.</summary>
    private float Spring => !CharacterManager.IsOnTheWay(cs) ? Maths.Lerp(Springs, 1, (Time.Seconds - setOffAt) / SetsOffFor)
        : CharacterManager.instance!.IsComingToCast ? Leaps : FightTouch.SwungAt > BlowAt ? Springs : 1;

    /// <summary>They stood or struck until now.</summary>
    private void NoteSettingOff()
    {
        if (cs.mCurSkillStatus != SkillStatus.run)
            setOffAt = Time.Seconds;
    }
}
