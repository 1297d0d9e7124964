using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>He counts, everybody hides, and he is a wardrobe. Whoever hides in him is looked for all over his floor, until they come out.</summary>
internal sealed class PlaysHideAndSeek(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>He counts for so long, and then finds whoever stands about, which costs so much of what they have left.</summary>
    private const float CountSeconds = 5.5f, Costs = 0.1f, Shove = 1.3f;

    /// <summary>So near one is in, and he looks in so many places, each time for so long, so far from the middle.</summary>
    private const float Near = 1.25f, SeekSeconds = 1.6f, Far = 2.1f, Turns = 130, Pace = 1.5f;
    private const int Places = 3;

    private const float FrightSeconds = 0.9f, High = 1.5f, Falls = 1.3f, Over = 1.25f, OnHisBack = 0.25f, LiesSeconds = 5, WordsSeconds = 1.6f, Begins = 0.7f;

    /// <summary>What he says as he finds one, in each place where nobody is, and if he has won.</summary>
    private readonly string[] words = TI18N.GetLang("SeekWords").Split('|');
    private CharacterState? hidden;
    private Vector3 from, way;
    private float countsUntil, hidAt, foundAt;
    private int looked;

    public override SceneObject? Beckons => hidden == null && foundAt == 0 ? Guest.Object : null;

    public override bool ShowsFace => foundAt == 0;

    public override Vector3? GoesTo => hidden != null ? Around(looked * Turns, Far) : null;

    public override (float Done, int All) Progress => (looked, Places);

    protected override float Waits => 18;

    protected override bool IsDone => foundAt > 0 && Time.Seconds > foundAt + FrightSeconds;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        countsUntil = Time.Seconds + CountSeconds;
    }

    public override void Play()
    {
        if (foundAt > 0)
        {
            Fling(from, from + way * Falls, High, Over, Math.Min(1, (Time.Seconds - foundAt) / FrightSeconds));
            return;
        }

        if (hidden != null)
        {
            Seek();
            return;
        }

        StandBack();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (Since > Begins && BattleUtil.ReachPos(hero.Object.Position, Guest.Object.Position, Near))
            Hide(hero);
        else if (Time.Seconds > countsUntil)
            Find(hero);
    }

    public override void End()
    {
        base.End();
        Show(hidden, true);
        ComeBack();
        Guest.Haste = 1;
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        if (IsDone)
        {
            Mind.Outwit(null, LiesSeconds, way, OnHisBack);
            return;
        }

        if (CharacterManager.IsSteered)
            Mind.Speak(words[^1], WordsSeconds);
    }

    private static void Show(CharacterState? who, bool isSeen)
    {
        if (who == null)
            return;
        foreach (var skin in who.GetSkins())
        {
            if (skin != null)
                skin.Enabled = isSeen;
        }
    }

    private void Hide(CharacterState hero)
    {
        (hidden, hidAt) = (hero, Time.Seconds);
        Show(hero, false);
        Guest.Haste = Pace;
        FightSounds.Tell("bump", Guest);
        Pose("startle");
        Mind.Speak(words[1], WordsSeconds);
    }

    /// <summary>Wherever he goes, they come along.</summary>
    private void Seek()
    {
        if (CharacterManager.Steered == hidden && !hidden!.isDie)
        {
            hidden.pm!.FastMove(BattleUtil.Flat(Guest.Object.Position - hidden.Object.Position), false);
            if (Time.Seconds < hidAt + SeekSeconds * (looked + 1))
                return;
            if (++looked < Places)
            {
                Mind.Speak(words[looked + 1], WordsSeconds);
                return;
            }
        }

        ComeOut();
    }

    private void ComeOut()
    {
        (foundAt, from, way) = (Time.Seconds, Guest.Object.Position, -HerosSide);
        Show(hidden, true);
        Mind.PutUp(from);
        Mind.Hush();
        FightWords.Say(hidden!.Object, TI18N.GetLang("InHere"), 2 * WordsSeconds);
        FightSounds.Say("big-one");
        ThirdCamera.Shake(2);
    }

    private void Find(CharacterState hero)
    {
        countsUntil = Time.Seconds + CountSeconds;
        var off = BattleUtil.Flat(hero.Object.Position - Guest.Object.Position);
        hero.pm!.FastMove(Vector3.Normalize(off) * Shove, false);
        Hurt(hero, hero.currentHp * Costs);
        FightSounds.Tell("bowled", hero);
        Mind.Speak(words[0], WordsSeconds);
    }
}
