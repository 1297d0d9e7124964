using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What everybody has to do who hears one of the player's bells (<see cref="HomeBell"/>). The first makes them dance (<see cref="BellDance"/>), and each of the others something of its own. It is only
/// drawn: for the rules they stand, anybody can strike them, and what they were about goes on afterwards.
/// </summary>
internal abstract class BellDeed : Component
{
    private const int Dance = 1;

    private ModelRenderer[] skins = [];
    private float begun, last;

    /// <summary>Null where one only sees it, as somebody comes in.</summary>
    protected CharacterState? Foe { get; private set; }

    /// <summary>How many have heard it before them.</summary>
    protected int Place { get; private set; }

    /// <summary>So long it lasts.</summary>
    protected float Seconds { get; private set; }

    protected IReadOnlyList<ModelRenderer> Skins => skins;

    protected float Since => Time.Seconds - begun;

    /// <summary>He bears more than all others, so it costs him less.</summary>
    protected bool IsGuest => Foe.Alive()?.state == Modestatus.Boss;

    protected static CharacterState? Hero => CharacterManager.Steered;

    /// <summary>How long a bell is heard that is awake.</summary>
    public static float SecondsOf(int bell) => bell switch { Dance => 4, 7 => 6.5f, _ => 5 };

    /// <summary>What it does, in a few words.</summary>
    public static string Tell(int bell) => TI18N.GetLang("BellDeed" + bell);

    /// <summary>Its picture.</summary>
    public static string Icon(int bell) => "bell-deed-" + bell;

    /// <param name="place">How many have heard it before them.</param>
    public static void Begin(int bell, CharacterState foe, float seconds, int place)
    {
        if (bell == Dance)
            BellDance.Begin(foe.Object, seconds, isHeard: place == 0, isInEarnest: true);
        else
            Begin(bell, foe.Object, foe, seconds, place);
    }

    /// <summary>One only sees it.</summary>
    /// <param name="isInEarnest">They have to, as all around them do.</param>
    public static void Show(int bell, SceneObject guest, float seconds, int place = 0, bool isInEarnest = false)
    {
        if (bell == Dance)
            BellDance.Begin(guest, seconds, isHeard: place == 0, isInEarnest);
        else
            Begin(bell, guest, null, seconds, place);
    }

    public static void End(SceneObject guest)
    {
        guest.GetComponent<BellDance>().Alive()?.Destroy();
        guest.GetComponent<BellDeed>().Alive()?.Destroy();
    }

    private static void Begin(int bell, SceneObject guest, CharacterState? foe, float seconds, int place)
    {
        guest.GetComponent<BellDeed>().Alive()?.Destroy();
        BellDeed made = bell switch
        {
            2 => guest.AddComponent<BellBalloons>(),
            3 => guest.AddComponent<BellBirthday>(),
            4 => guest.AddComponent<BellHiccups>(),
            5 => guest.AddComponent<BellStatues>(),
            6 => guest.AddComponent<BellPancakes>(),
            7 => guest.AddComponent<BellTickles>(),
            8 => guest.AddComponent<BellBows>(),
            _ => guest.AddComponent<BellStove>(),
        };
        (made.Foe, made.Seconds, made.Place, made.begun, made.last, made.skins) = (foe, seconds, place, Time.Seconds, 0, [.. guest.GetComponentsBelow<ModelRenderer>()]);
        made.Prepare();
        if (place == 0)
            AudioController.Instance.PlayUISound(BellDance.Hum + bell, false, false);
    }

    protected virtual void Prepare() { }

    /// <summary>How they are drawn after so many seconds. Lengths are shares of their height.</summary>
    protected abstract Matrix4x4 Draw(float since);

    /// <summary>What it does to them and to the player, once a frame.</summary>
    protected virtual void Act(CharacterState foe, float since) { }

    /// <summary>That moment is now.</summary>
    protected bool IsAt(float moment) => last < moment && Since >= moment;

    /// <summary>Each so many seconds, from then on.</summary>
    protected bool IsEach(float seconds, float from = 0) => Since >= from && (last < from || MathF.Floor((last - from) / seconds) < MathF.Floor((Since - from) / seconds));

    protected override void OnFrame()
    {
        if (Since >= Seconds || Foe != null && Foe.isDie)
        {
            Destroy();
            return;
        }

        var shape = Draw(Since);
        foreach (var skin in skins)
        {
            var tall = skin.Alive()?.Model.Alive()?.Plain.High.Y ?? 1;
            skin.Alive()?.Shape = Matrix4x4.CreateScale(1 / tall) * shape * Matrix4x4.CreateScale(tall);
        }

        if (Foe != null)
            Act(Foe, Since);

        last = Since;
    }

    protected override void OnReturnedToPool() => Destroy();

    protected override void OnDestroyed()
    {
        foreach (var skin in skins)
            skin.Alive()?.Shape = null;
    }

    protected void Hurt(float share, float guests) => Foe.Alive()?.Hp((int)(Foe!.maxHp * (IsGuest ? guests : share)), HUDType.DamagePlayer, true, Hero, false);

    /// <summary>Swollen, squeezed, turned about their middle and lifted.</summary>
    protected static Matrix4x4 Put(float wide = 1, float high = 1, float up = 0, float pitch = 0, float roll = 0, float yaw = 0, float middle = 0.5f) =>
        Matrix4x4.CreateTranslation(0, -middle, 0) * Matrix4x4.CreateScale(wide, high, wide)
        * Matrix4x4.CreateFromYawPitchRoll(yaw * Maths.Radians, pitch * Maths.Radians, roll * Maths.Radians) * Matrix4x4.CreateTranslation(0, middle * high + up, 0);
}
