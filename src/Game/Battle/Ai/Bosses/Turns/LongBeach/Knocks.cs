using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Somebody is in there, and doesn't want to be disturbed. Each blow of the player's is a knock: a bucket of water goes to where it came from, and whoever is gone by then leaves them
/// wondering. The third time they lean out so far that the whole hut comes along, and their bath washes away whoever is near.
/// </summary>
internal sealed class Knocks(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Enough = 3;

    /// <summary>From a knock until the bucket has landed, and how long somebody looks out then.</summary>
    private const float Answers = 1.6f, Looks = 0.9f, Begins = 0.6f;

    /// <summary>Whoever is still so near to where they knocked from is seen; crabs may strike them elsewhere.</summary>
    private const float Near = 1.2f;

    /// <summary>So far the bath reaches, and whoever is in its way goes with it.</summary>
    private const float Washes = 8;

    private const float PatienceSeconds = 5, WordsSeconds = 1.8f, LiesSeconds = 6, ProudSeconds = 2.5f;

    /// <summary>Words, by the knock that they answer: who is there, and nobody. Then for whoever was caught, and for peace and quiet.</summary>
    private const int Caught = 2 * Enough - 1, Quiet = Caught + 1;

    private static readonly Vector3 BeforeWindow = new(0, 0.84f, 0.52f);

    private readonly string[] words = TI18N.GetLang("KnocksWords").Split('|');
    private SceneObject? shutters;
    private Vector3 doorstep;
    private float knockedAt, shutsAt;
    private int gone;
    private bool isOut;

    public override bool IsThere => true;

    protected override float Waits => 14;

    protected override bool IsDone => gone == Enough;

    private bool IsShut => knockedAt == 0 && Time.Seconds > shutsAt && Since > Begins;

    public override void Begin()
    {
        base.Begin();
        Guest.OnBeAttack += Hear;
        Shut();
    }

    public override void Play()
    {
        if (knockedAt == 0 && gone == 0 && Since > PatienceSeconds)
            Hint("TurnKnocks");
        if (isOut && Time.Seconds > shutsAt)
            Shut();
        if (knockedAt == 0 || Time.Seconds < knockedAt + Answers)
            return;
        var isCaught = CharacterManager.Steered is not { isDie: false } hero || hero.MarkedAt > knockedAt && BattleUtil.ReachPos(hero.Object.Position, doorstep, Near);
        (knockedAt, shutsAt, isOut) = (0, Time.Seconds + Looks, true);
        shutters.Alive()?.Active = false;
        Pose("lean");
        if (!isCaught && ++gone == Enough)
            return;
        Mind.Speak(words[isCaught ? Caught : 2 * gone - 1], WordsSeconds);
    }

    public override void End()
    {
        base.End();
        Guest.OnBeAttack -= Hear;
        shutters.Alive()?.Destroy();
        if (CharacterManager.Steered is { } hero)
            WashAway(hero); // the bath goes out of the window either way: nobody loses a cart over a joke
        if (!IsDone)
        {
            Mind.Speak(words[Quiet], WordsSeconds);
            Mind.Gloat(ProudSeconds);
            return;
        }

        Mind.StartRoutine(EmptyOut());
        Mind.Outwit("tips", LiesSeconds);
    }

    private void Shut()
    {
        isOut = false;
        shutters = shutters.Alive() ?? PutOn("hut_shutters", Bone.Chest, BeforeWindow);
        shutters.Active = true;
        FightSounds.Tell("bump", Guest);
    }

    /// <summary>Only the player's own hero knocks.</summary>
    private void Hear(CharacterState attacker)
    {
        if (!IsShut || IsDone || attacker != CharacterManager.Steered)
            return;
        (knockedAt, doorstep) = (Time.Seconds, attacker.Object.Position);
        FightSounds.Tell("knocks", Guest);
        ThirdCamera.instance.Alive()?.DoShake(1);
        Mind.Speak(words[2 * gone], WordsSeconds);
        Mind.LayMarks(Act);
    }

    private void WashAway(CharacterState hero)
    {
        FightSounds.Tell("slips", Guest);
        foreach (var foe in BattleUtil.FoesNear(Guest.Object.Position, Washes).Where(static foe => !BattleUtil.IsBoss(foe.CharData)).ToArray())
        {
            Rolling.Dust(foe.Object.Position);
            foe.Hp(foe.currentHp, HUDType.DamagePlayer, true, hero, false);
        }
    }

    /// <summary>All that was in there lies on the beach.</summary>
    private IEnumerator EmptyOut()
    {
        if (Guest.GetComponent<ModelRenderer>() is not { } body || ThirdCamera.instance.Alive() is not { } camera)
            yield break;
        var spill = new Spill(body, Guest.Object.Forward, camera.IntoPicture);
        for (var since = 0f; since < LiesSeconds && !Guest.isDie; since += Time.Delta)
        {
            spill.Draw(since);
            yield return null;
        }

        spill.End();
    }
}
