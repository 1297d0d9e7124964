using Harbour.Engine;

namespace Harbour.Game;

// Nobody has to run after the last ones of a wave, nor chop at them for long, while somebody steers.
public partial class SceneDungeons
{
    /// <summary>So many of a larger wave are its last ones, and so many times as much a blow counts for them.</summary>
    private const int Last = 2;
    private const float Tired = 4;

    /// <summary>Whoever is so far from the hero, or not, goes home when nobody has struck them for so long.</summary>
    private const float TooFar = 2.6f, Hesitates = 1, Patience = 4;

    private List<CharacterState> lastOnes = [];
    private int lastOnesHealth;
    private float lastOnesSince;

    /// <summary>The wave whose joke was answered: one blow each is enough for who is left, and whoever isn't wanted any more goes home.</summary>
    private int beatenWave;
    private float beatenAt;
    private const float NotWanted = 1.1f, LongestBeaten = 4;

    private bool IsBeaten => beatenWave == indexSpawn;

    /// <summary>Nobody goes back for who is left once their joke was answered.</summary>
    protected override bool IsLeaving(CharacterState foe) => base.IsLeaving(foe) || IsBeaten && lastOnes.Contains(foe);

    private void FollowLastOnes()
    {
        var left = lastOnes = LastOnes();
        if (left.Count == 0)
        {
            lastOnesHealth = 0;
            return;
        }

        var hero = Steered!;
        foreach (var foe in left)
        {
            foe.Paced = Tired;
            if (!IsBeaten)
                foe.GetComponent<Monster_AI>()!.ComeTo(hero);
        }

        var health = left.Sum(static foe => foe.currentHp);
        if (health != lastOnesHealth || left.Exists(static foe => !GameLibrary.CanControlSwitch(foe.pm)))
            (lastOnesHealth, lastOnesSince) = (health, Time.Seconds);
        var until = IsBeaten ? Math.Min(lastOnesSince + NotWanted, beatenAt + LongestBeaten) : lastOnesSince + (left.Exists(foe => BattleUtil.ReachPos(foe, hero, TooFar)) ? Patience : Hesitates);
        if (Time.Seconds > until && CharacterManager.Taught == 0)
            left.ForEach(foe => SendHome(foe, hero));
    }

    private void SendHome(CharacterState foe, CharacterState hero)
    {
        ForgetAbout(foe);
        GoesHome.Begin(foe, hero);
    }

    /// <summary>Nobody as long as there are more of them, or one whom the others need, who drums or does something together.</summary>
    private List<CharacterState> LastOnes()
    {
        if (!StoryRules.IsPlayed || wave.Count <= Last && !IsBeaten || HasCrowdAct || HasGuestCome || isTaskDialoging || Steered is not { isDie: false })
            return [];
        if (IsBeaten)
            return enemy.FindAll(foe => foe.IsStanding() && foe.state == Modestatus.Monster && !IsRunner(foe));
        var left = enemy.FindAll(foe => foe.IsStanding() && !IsRunner(foe) && foe.GetComponent<Monster_AI>() is { Enabled: true });
        return left.Count <= Last && left.TrueForAll(static foe => foe.state == Modestatus.Monster && foe.GetComponent<Monster_AI>() is { HasPost: false }) ? left : [];
    }
}
