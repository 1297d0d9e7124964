using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Lets the moments of a unit's blows and skills happen in the game's fixed steps, so that a fight doesn't depend on how often it
/// is drawn. Sounds and shakes stay with the pictures.
/// </summary>
public sealed partial class LogicAnimatorSystem : Component
{
    /// <summary>A movement that hasn't begun after so long never will.</summary>
    private const float Patience = 0.2f;

    /// <summary>The moment at which a blow lands.</summary>
    private const string Stroke = "Attack";

    /// <summary>What the movements of plain blows begin with.</summary>
    private const string Blow = "Attack";

    /// <summary>The weapon flashes a little before that.</summary>
    private const string Flash = "QuartzAction";

    /// <summary>What the player has pressed meets whom it is for so many seconds after its movement begins, however far the hero draws back for it.</summary>
    private const float Meets = 0.22f;

    /// <summary>The same for the first blow after something else: it answers the press. The movement then takes its time, so that the next one comes no sooner.</summary>
    private const float Answers = 0.1f;

    /// <summary>So long after it goes off its weapon may still be on the way.</summary>
    private const float Falls = 0.4f;

    /// <summary>Moments by movement, taken off the clips of each machine once, for all units that share it.</summary>
    private static Dictionary<StateMachine, Dictionary<string, Moments>> machines = [];

    private readonly List<Replay> running = [];
    private Dictionary<string, Moments> moments = [];
    private CharacterState? unit;
    private Animator? ani;

    /// <summary>A model out of the pool has a new unit.</summary>
    private CharacterState? thisCs => unit != null ? unit : unit = GetComponent<CharacterState>();

    /// <summary>A movement has been triggered: "Attack1", "Skill3". One that still runs isn't begun anew, but for a skill of the player's that was ready again at once.</summary>
    public void OnAnimatorStart(string state)
    {
        if (!moments.TryGetValue(state, out var found) || thisCs == null)
            return;
        if (running.Find(replay => replay.State == state) is { } before)
        {
            if (!HasLeft(before) && !(IsOwnSkill(before) && before.HasLanded))
                return;
            before.End();
        }

        running.Add(new Replay(state, found, RateOf(state)));
    }

    /// <summary>What was still to happen in it won't.</summary>
    public void OnAnimatorExit(string state)
    {
        if (running.Find(replay => replay.State == state) is { } replay)
            End(replay);
    }

    /// <summary>All that was to happen in it has happened.</summary>
    internal bool HasLanded(string state) => running.Find(replay => replay.State == state) is not { HasMore: true };

    /// <summary>The hero draws back for this skill, and nothing has come of it yet.</summary>
    internal bool IsStillToCome(int site) => running.Exists(replay => replay is { IsOver: false, HasCome: false } && IsOwnSkill(replay) && replay.State[^1] - '0' == site);

    /// <summary>So many seconds after it was triggered its blow lands.</summary>
    internal float LandsAfter(string state) => moments.GetValueOrDefault(state) is { } found ? Array.Find(found.Events, static moment => moment.Operation == Stroke).Time / RateOf(state) : 0;

    /// <summary>In so many seconds the blow under way lands; 0 if none is, or it has.</summary>
    internal float LandsIn => running.Find(static replay => replay is { HasMore: true, HasLanded: false }) is { } blow ? blow.LandsIn : 0;

    /// <summary>The row behind a movement.</summary>
    public SkillNode? GetSkillNodeByState(string state)
    {
        if (thisCs.Alive()?.CharData?.attrNode is not { } row || state.Length == 0)
            return null;
        var number = state[^1] - '0';
        if (state.StartsWith("Attack", StringComparison.Ordinal))
            return row.skill_id?.ElementAtOrDefault(number - 1) is { } id and > 0 ? GameLibrary.skillNodeList?.GetValueOrDefault(id) : null;
        return state.StartsWith("Skill", StringComparison.Ordinal) ? GameLibrary.GetCurrentSkillNodeByCs(thisCs!, number) : null;
    }

    /// <summary>How fast a blow or skill passes: its row's pace times the unit's.</summary>
    internal static float RateOf(SkillNode? skill, CharacterState unit)
    {
        if (unit.attackSpeed <= 0)
            unit.attackSpeed = 1;
        return skill is { animatorTime: > 0 } ? skill.animatorTime * unit.attackSpeed : 1;
    }

    /// <summary>In so many seconds the player's blow meets whom it is for; 0 if none is under way, or it has.</summary>
    internal float MeetsIn => running.Find(static replay => replay is { IsOver: false } && replay.State.StartsWith(Blow, StringComparison.Ordinal)) is { } blow
        ? Math.Max(0, moments[blow.State].Contact - blow.Clock) / (RateOf(blow.State) * HasteOf(blow.State, blow.Clock)) : 0;

    /// <summary>How many times faster than others the steered hero moves just now: as they draw back for a skill, and for a blow that answers a press.</summary>
    /// <param name="clock">How far it has come, in seconds of its clip.</param>
    internal float HasteOf(string state, float clock)
    {
        if (!StoryRules.IsStory || thisCs != CharacterManager.Steered || moments.GetValueOrDefault(state) is not { Contact: > 0 and var contact } found)
            return 1;
        var isBlow = state.StartsWith(Blow, StringComparison.Ordinal);
        if (isBlow ? thisCs!.pm is not { IsFirstBlow: true } : !state.StartsWith("Skill", StringComparison.Ordinal))
            return 1;
        var haste = MathF.Max(1, contact / ((isBlow ? Answers : Meets) * RateOf(state)));
        if (clock < contact || !isBlow)
            return clock < contact ? haste : 1;
        var next = found.Length * (GetSkillNodeByState(state)?.castBefore ?? 0);
        return clock < next ? (next - contact) / (next - contact / haste) : 1;
    }

    protected override void OnStarted()
    {
        ani = GetComponent<Animator>();
        if (ani.Alive()?.Machine is { } machine)
            moments = MomentsOf(machine);
    }

    protected override void OnFixedStep()
    {
        // What happens may begin or end other movements.
        for (var i = 0; i < running.Count; i++)
        {
            var replay = running[i];
            if (!replay.IsOver && HasLeft(replay))
                End(replay);
            if (!replay.IsOver)
                replay.Step(this);
            if (replay is { HasBegun: true, HasMore: true })
                KeepInStep(replay);
        }

        running.RemoveAll(static replay => replay.IsOver);
    }

    protected override void OnReturnedToPool() => running.Clear();

    private static Dictionary<string, Moments> MomentsOf(StateMachine machine)
    {
        if (machines.TryGetValue(machine, out var known))
            return known;
        machines.Add(machine, known = []);
        foreach (var clip in machine.Clips)
        {
            var taken = Array.FindAll(clip.Events, static e => e.Operation is not ("PlayMusic" or "ShakeAction"));
            if (taken.Length == 0 || !known.TryAdd(clip.Name, new Moments(clip.Length, [.. taken.OrderBy(static e => e.Time)])))
                continue;
            clip.Events = Array.FindAll(clip.Events, static e => e.Operation is "PlayMusic" or "ShakeAction");
        }

        return known;
    }

    private float RateOf(string state) => RateOf(GetSkillNodeByState(state), thisCs!);

    /// <summary>The unit does something else by now, so this blow can't land any more.</summary>
    private bool HasLeft(Replay replay)
    {
        if (ani == null)
            return false;
        var shown = (ani.IsInTransition() ? ani.Next() : ani.Current()).State?.Name;
        if (shown == replay.State)
            replay.HasBegun = true;
        return shown != replay.State && (replay.HasBegun || replay.Waited > Patience);
    }

    /// <summary>It is broken off. A skill of the player's of which nothing has come by then isn't spent, nor does one see it any more.</summary>
    private void End(Replay replay)
    {
        replay.End();
        if (replay.HasCome || !IsOwnSkill(replay))
            return;
        ani.Alive()?.ResetTrigger(replay.State);
        var site = replay.State[^1] - '0';
        FightTouch._instance.Alive()?.GetSkillBtn(site).Alive()?.GiveBack(replay.Waited + Patience);
        FightTouch._instance.Alive()?.GoOnBesideMarks(site);
    }

    /// <summary>The player has pressed it; no later part of one.</summary>
    private bool IsOwnSkill(Replay replay) => replay.State is ['S', 'k', 'i', 'l', 'l', _] && thisCs == CharacterManager.Steered;

    /// <summary>
    /// A blow counts from when it was ordered, but its movement only begins once they have come to stand: the picture makes up for that, so that the blade is there as the blow lands.
    /// </summary>
    private void KeepInStep(Replay replay)
    {
        const float most = 0.16f;
        if (ani == null)
            return;
        var shown = ani.IsInTransition() ? ani.Next() : ani.Current();
        if (shown.State?.Name == replay.State)
            ani.Ahead = Math.Clamp(replay.Clock - shown.NormalizedTime * shown.State.Clip.Length, 0, most);
    }

    private void Happen(ClipEvent moment)
    {
        if (thisCs == null)
            return;
        switch (moment.Operation)
        {
            case Stroke: thisCs.Attack(moment.Text); break;
            case "HitAction": thisCs.HitAction(moment.Text); break;
            case Flash: thisCs.QuartzAction(moment.Text); break;
            case "JumpDelegate": thisCs.JumpDelegate(moment.Number); break;
            case "FlashMove": thisCs.FlashMove(); break;
            case "EndAction": thisCs.EndAction(); break;
        }
    }

    /// <param name="Length">Seconds; what lies at the end never happens.</param>
    private sealed record Moments(float Length, ClipEvent[] Events)
    {
        /// <summary>When it meets whom it is for: as its weapon arrives, or as it goes off if that is long before.</summary>
        public float Contact { get; } = ContactOf(Events);

        private static float ContactOf(ClipEvent[] events)
        {
            var cast = Array.Find(events, static moment => moment.Operation == Stroke).Time;
            var hit = Array.Find(events, static moment => moment.Operation == "HitAction").Time;
            return hit <= cast + Falls ? MathF.Max(cast, hit) : cast;
        }
    }

    /// <summary>A movement under way.</summary>
    private sealed class Replay(string state, Moments moments, float rate)
    {
        private int next;
        private float clock;
        private bool isFirst = true;

        public string State => state;

        /// <summary>How far the rules are in it, in seconds of its clip.</summary>
        public float Clock => clock;

        public bool HasBegun { get; set; }

        public bool IsOver { get; private set; }

        /// <summary>Seconds since it was triggered.</summary>
        public float Waited { get; private set; }

        /// <summary>Its first stroke has met what it meets.</summary>
        public bool HasLanded { get; private set; }

        public float LandsIn => Math.Max(0, Array.Find(moments.Events, static moment => moment.Operation == Stroke).Time - clock) / rate;

        /// <summary>More of it has come than the flash at the weapon, and a leap: who strikes as they land hasn't struck yet.</summary>
        public bool HasCome { get; private set; }

        public bool HasMore => !IsOver && next < moments.Events.Length;

        public void End() => IsOver = true;

        public void Step(LogicAnimatorSystem system)
        {
            if (!isFirst)
                clock += rate * system.HasteOf(state, clock) * Time.FixedDelta;
            isFirst = false;
            Waited += Time.FixedDelta;
            if (clock >= moments.Length)
                End();
            while (!IsOver && next < moments.Events.Length && clock >= moments.Events[next].Time)
            {
                HasLanded |= moments.Events[next].Operation == Stroke;
                system.Happen(moments.Events[next]);
                HasCome |= moments.Events[next++].Operation is var what && (what == Stroke ? system.thisCs!.LastCast.At == Time.Seconds : what is not (Flash or "JumpDelegate"));
            }
        }
    }
}
