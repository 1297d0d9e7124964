/*
 * Computes CRC-32 with a table, one byte at a time. Every Sum ends in the same three steps, which
 * callers with data in parts can take themselves: HashInit once, HashCore for each part in order
 * with the value it last returned, HashFinal once.
 */
using System.Text;

namespace Harbour.Game;

/// <summary>General algorithms.</summary>
public static partial class Algorithm
{
    /// <summary>The common CRC-32 check sum, at once or part by part.</summary>
    public static class Crc32
    {
        private const uint Polynomial = 0xEDB88320;

        /// <summary>
        /// Entry n is what eight single-bit steps make of byte n. For 128, seven shifts leave 1,
        /// and the eighth drops that bit and gives the polynomial itself.
        /// </summary>
        private static readonly uint[] Crc32Tab = Array.ConvertAll(Enumerable.Range(0, 256).ToArray(), static n =>
        {
            var register = (uint)n;
            for (var step = 0; step < 8; step++)
                register = (register & 1) != 0 ? register >> 1 ^ Polynomial : register >> 1;
            return register;
        });

        /// <summary>Of the text's bytes in an encoding, UTF-8 unless given.</summary>
        public static uint Sum(string text, Encoding? encoding) => Sum((encoding ?? Encoding.UTF8).GetBytes(text));

        public static uint Sum(byte[] buffer)
        {
            ArgumentNullException.ThrowIfNull(buffer);
            return Sum(buffer, 0, buffer.Length);
        }

        public static uint Sum(byte[] buffer, int offset, int length)
        {
            ArgumentNullException.ThrowIfNull(buffer);
            // Subtracting avoids the overflow that offset + length could have. A length beyond the
            // buffer makes the right side negative, so any offset fails.
            if (offset < 0 || length < 0 || offset > buffer.Length - length)
                throw new ArgumentOutOfRangeException(nameof(buffer));
            return HashFinal(HashCore(HashInit(), buffer, offset, length));
        }

        /// <summary>Of the rest of a stream.</summary>
        public static uint Sum(Stream inputStream)
        {
            ArgumentNullException.ThrowIfNull(inputStream);
            if (!inputStream.CanRead)
                throw new InvalidOperationException("Input stream is not readable.");
            var buffer = new byte[4096];
            var value = HashInit();
            // A read may fill only part of the buffer, so just the bytes read are counted; 0 means
            // the end.
            for (int read; (read = inputStream.Read(buffer)) > 0;)
                value = HashCore(value, buffer, 0, read);
            return HashFinal(value);
        }

        public static uint HashInit() => uint.MaxValue;

        public static uint HashCore(uint value, byte[] array, int offset, int length)
        {
            // The register's low byte, mixed with the input byte, picks the entry; the other 24
            // bits move down.
            for (var i = offset; i < offset + length; i++)
                value = Crc32Tab[(byte)(value ^ array[i])] ^ value >> 8;
            return value;
        }

        /// <summary>
        /// Without any input this turns the starting value into 0.
        /// </summary>
        public static uint HashFinal(uint value) => ~value;
    }
}
