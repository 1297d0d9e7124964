using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the first chapters friends only hold out while the player's own hero is down, until the player has helped that hero up. For who is stuck there they fight on.
public partial class SceneDungeons
{
    /// <summary>How near one steps to who lies there, for how long, and with what share of health they get up.</summary>
    private const float HelpReach = 1.25f, HelpSeconds = 1.2f, HelpedHealth = 0.5f;
    private const float WordsSeconds = 2, Calm = 1, RingSize = 2.5f, OverFloor = 0.13f, Slipping = 0.5f;

    /// <summary>Once in a fight a friend who stands so near pulls them up at once: for a second nobody has to be somebody else.</summary>
    private const float AtHand = 1.8f;

    /// <summary>Whoever has lost a level so many times in a row is stuck.</summary>
    private const int Stuck = 2;

    private bool isStuck;
    private SceneObject? sign;
    private Help? help;
    private int ownHero;
    private float helped, trickAt = float.MinValue;
    private bool isAtHand, wasPulledUp;

    protected override bool IsBackAtOnce => isAtHand;

    protected override bool IsHoldingOut => sign != null;

    /// <summary>Who is to be helped up lies there until then.</summary>
    internal override bool Keeps(CharacterState calmed) => base.Keeps(calmed) || sign != null && calmed == mCurHero[ownHero];

    /// <summary>The fight begins, after so many defeats in a row. Friends say so if they do more from now on.</summary>
    public void StandBy(int defeats)
    {
        if (isStuck || defeats < Stuck || !StoryRules.HasToHold)
            return;
        isStuck = true;
        CallEvery(TellOfFriends, LookPeriod, LookPeriod);
    }

    private void TellOfFriends()
    {
        if (isTaskDialoging)
            return;
        CancelCalls(TellOfFriends);
        CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang("FriendsFightOn"));
    }

    protected override void HeroDeadHandle(CharacterState dead)
    {
        var (wasSteered, index, place) = (dead == Steered && !GameLibrary.autoMode, mCurHero.IndexOf(dead), dead.Object.Position);
        if (wasSteered && sign == null && !isStuck && StoryRules.HasToHold && GetMCurHeroNotDieCount() > 0)
        {
            isAtHand = !wasPulledUp && !HasOnlyStood && mCurHero.Exists(friend => friend != null && friend != dead && !friend.isDie && BattleUtil.ReachPos(friend.Object.Position, place, AtHand));
            (ownHero, helped, wasPulledUp) = (index, isAtHand ? 2 * HelpSeconds : 0, wasPulledUp || isAtHand);
            sign = new SceneObject("Fallen", Object) { Position = place, LocalScale = new Vector3(RingSize) }.LookLike(Signs.Thing);
        }

        NoteDefeat();
        base.HeroDeadHandle(dead);
        NoteFall();
        if (wasSteered && sign != null && !isAtHand && GetMCurHeroNotDieCount() > 0)
            DeedLine.Begin(help = new Help(this));
    }

    private void LookForFallen()
    {
        var beginsTrick = GuestIsAtTrick && Time.Seconds > trickAt + Calm;
        if (GuestIsAtTrick)
            trickAt = Time.Seconds;
        if (sign == null)
            return;
        if (isFinish || isDungeonsEnd)
        {
            sign.Destroy();
            sign = null;
            return;
        }

        if ((Awaited != null || beginsTrick && (StoryRules.IsSummit || !HasOnlyStood)) && CharacterManager.Steered is { isDie: false } friend)
        {
            // A guest comes, or begins his own game: nobody lies about there meanwhile, and there is one thing to do.
            isAtHand = true;
            HelpUp(Navigation.Nearest(friend.Object.Position + Maths.RightOf(friend.Object.Forward), out var beside, AtHand) ? beside : friend.Object.Position);
            return;
        }

        if (mCurHero[ownHero].Alive()?.GetComponent<ModelRenderer>() is { } body && Navigation.Nearest(body.DrawnAt(Bone.Hips).Translation, out var floor, AtHand))
            sign.Position = floor + Vector3.UnitY * OverFloor; // where one sees them lie, and steps to, whatever height they fell from
        var isThere = !(HasOnlyStood && FightTouch.IsPressing) && CharacterManager.Steered is { } hero && BattleUtil.ReachPos(hero.Object.Position, sign.Position, HelpReach);
        helped = MathF.Max(0, helped + (isThere ? Time.Delta : -Slipping * Time.Delta));
        sign.LocalScale = new Vector3(RingSize * (1 - Slipping * helped / HelpSeconds));
        if (helped >= HelpSeconds)
            HelpUp(sign.Position);
    }

    /// <summary>The player is themselves again.</summary>
    private void HelpUp(Vector3 place)
    {
        sign.Alive()?.Destroy();
        sign = null;
        if (help != null)
            DeedLine.End(help, isDone: !isAtHand);
        mCurHero[ownHero].Alive()?.Object.Active = false; // nobody lies beside themselves
        var helper = CharacterManager.Steered;
        HeroReborn(ownHero);
        var back = mCurHero[ownHero];
        back.Object.Position = place;
        back.DropHp((int)(back.maxHp * (1 - HelpedHealth)));
        Steer(ownHero);
        if (isAtHand)
        {
            back.GetComponent<ModelRenderer>().Alive()?.Toss(back.Object.Forward, 0); // one sees them come up
            if (mCurHero.Where(friend => friend != back && friend.IsStanding()).MinBy(friend => Vector3.DistanceSquared(friend.Object.Position, place)) is { } friend)
                FightWords.Say(friend.Object, FirstTimes.Another("FriendPullsUp"), WordsSeconds);
        }
        else
            SceneUIManager.instance.Alive()?.gamePrompt.Alive()?.ShowBack(back, helper);
        isAtHand = false;
    }

    /// <summary>The player's own hero lies there.</summary>
    private sealed class Help(SceneDungeons battle) : IDeed
    {
        public string? Asks => TI18N.GetLang("HelpThemUp");

        private readonly float until = Time.Seconds + WordsSeconds;

        /// <summary>It is read once, whatever the guest is about. Between two turns of his nobody could read it.</summary>
        public bool Works => IsNew || battle.helped > 0 || Time.Seconds > battle.trickAt + Calm;

        private bool IsNew => Time.Seconds < until;

        /// <summary>Until then blows of theirs count for next to nothing. What a guest's own game asks for, if that began later, is said instead.</summary>
        public bool ComesFirst => IsNew || !GuestIsAtTrick;

        public (float Done, int All) Progress => (battle.helped / HelpSeconds, 1);

        public bool HasPassed => battle.sign == null;
    }
}
