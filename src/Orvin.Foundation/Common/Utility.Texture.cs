using System.Collections;
using Picture = Lumo.Engine.Texture;

namespace Orvin.Foundation.Common;

public static partial class Utility
{
    /// <summary>
    /// Work on the pixels of readable textures. Scaling changes the texture; a filter answers a new one, in which
    /// border pixels that it cannot compute are transparent.
    /// </summary>
    public static class Texture
    {
        const int Channels = 4;
        const int BestJpegQuality = 100;

        /// <summary>Fog takes each pixel from a place fewer than so many pixels away.</summary>
        const int FogReach = 19;

        static readonly Vector3 Luminance = new(0.299f, 0.587f, 0.114f);
        static readonly Vector3 SepiaTint = new(1, 0.95f, 0.82f);
        static readonly float[] SoftWeights =
        [
            1 / 16f, 2 / 16f, 1 / 16f,
            2 / 16f, 4 / 16f, 2 / 16f,
            1 / 16f, 2 / 16f, 1 / 16f,
        ];
        static readonly float[] SharpWeights = [-1, -1, -1, -1, 9, -1, -1, -1, -1];

        /// <summary>The colour of one pixel of the result, as red, green, blue and alpha from 0 to 1.</summary>
        delegate Vector4 Shader(Source source, int x, int y);

        public static void ScalePoint(Picture texture, int newWidth, int newHeight)
        {
            var (ratioX, ratioY) = ((float)texture.Width / newWidth, (float)texture.Height / newHeight);
            Scale(texture, newWidth, newHeight, (source, x, y) => source[(int)(x * ratioX), (int)(y * ratioY)]);
        }

        public static void ScaleBilinear(Picture texture, int newWidth, int newHeight)
        {
            var (ratioX, ratioY) = ((texture.Width - 1f) / newWidth, (texture.Height - 1f) / newHeight);
            Scale(texture, newWidth, newHeight, (source, x, y) => source.Between(x * ratioX, y * ratioY));
        }

        /// <summary>
        /// A routine that saves a part of the finished frame as JPEG, at its own size when the given one is zero.
        /// </summary>
        public static IEnumerator SaveScreenShot(string path, RectF rect, Vector2 size)
        {
            yield return Yield.FrameEnd;

            // The rectangle is in virtual pixels; the capture has the resolution of the window.
            var screen = Screen.Capture();
            var scale = (float)screen.Width / Screen.Width;
            var (width, height) = ((int)rect.Width, (int)rect.Height);
            var pixels = Shade(screen, width, height, (source, x, y) =>
                source[(int)((rect.X + x) * scale), (int)((rect.Y + y) * scale)] with { W = 1 });
            EngineObject.Destroy(screen);

            var shot = Picture.FromPixels(width, height, pixels);
            if (size.LengthSquared() >= 1e-10f) ScaleBilinear(shot, (int)size.X, (int)size.Y);
            var jpeg = shot.ToJpeg(BestJpegQuality);
            EngineObject.Destroy(shot);
            SafeFile.Write(path, jpeg);
        }

        public static Picture SetSepia(Picture texture) => Filter(texture, (source, x, y) =>
        {
            var color = source[x, y];
            return new Vector4(Vector3.Dot(color.AsVector3(), Luminance) * SepiaTint, color.W);
        });

        public static Picture SetGrayscale(Picture texture) =>
            Filter(texture, (source, x, y) => new Vector4(new Vector3(Vector3.Sum(source[x, y].AsVector3()) / 3), 1));

        public static Picture SetNegative(Picture texture) =>
            Filter(texture, (source, x, y) => (Vector4.One - source[x, y]) with { W = 1 });

        /// <param name="size">The edge of a block in pixels, 1 or more.</param>
        public static Picture SetPixelate(Picture texture, int size)
        {
            FrameworkException.ThrowIf(size < 1, "Size is invalid.");
            return Filter(texture, (source, x, y) => source[x - x % size + size / 2, y - y % size + size / 2]);
        }

        public static Picture SetFoggy(Picture texture) => Filter(texture, (source, x, y) =>
        {
            var shift = System.Random.Shared.Next(FogReach);
            var inside = x > 0 && y > 0 && x < source.Width - 1 && y < source.Height - 1;
            return inside ? source[x + shift, y + shift] : default;
        });

        /// <summary>The result lies one pixel nearer to the origin.</summary>
        public static Picture SetSoft(Picture texture) => Convolve(texture, SoftWeights);

        /// <inheritdoc cref="SetSoft"/>
        public static Picture SetSharp(Picture texture) => Convolve(texture, SharpWeights);

        public static Picture SetRelief(Picture texture) => Filter(texture, (source, x, y) =>
            x < source.Width - 1 && y < source.Height - 1
                ? Vector4.Abs(source[x, y] - source[x + 1, y + 1] + new Vector4(0.5f)) with { W = 1 }
                : default);

        /// <summary>An empty texture of the same size.</summary>
        public static Picture Copy(Picture texture) =>
            Picture.FromPixels(texture.Width, texture.Height, new byte[texture.Width * texture.Height * Channels]);

        public static Color ColorLerpUnclamped(Color c1, Color c2, float value) => new(
            c1.R + (c2.R - c1.R) * value,
            c1.G + (c2.G - c1.G) * value,
            c1.B + (c2.B - c1.B) * value,
            c1.A + (c2.A - c1.A) * value);

        static void Scale(Picture texture, int width, int height, Shader shader) =>
            texture.Resize(width, height, Shade(texture, width, height, shader));

        static Picture Convolve(Picture texture, float[] weights) => Filter(texture, (source, x, y) =>
        {
            if (x >= source.Width - 2 || y >= source.Height - 2) return default;
            var sum = Vector4.Zero;
            for (var i = 0; i < weights.Length; i++) sum += source[x + i % 3, y + i / 3] * weights[i];
            return sum with { W = 1 };
        });

        static Picture Filter(Picture texture, Shader shader) =>
            Picture.FromPixels(texture.Width, texture.Height, Shade(texture, texture.Width, texture.Height, shader));

        /// <summary>Computes the rows on all cores; the texture itself is only touched on the calling thread.</summary>
        static byte[] Shade(Picture texture, int width, int height, Shader shader)
        {
            FrameworkException.ThrowIf(width < 1 || height < 1, "Size is invalid.");
            var pixels = texture.Pixels ?? throw new FrameworkException("Texture is not readable.");
            var source = new Source(pixels, texture.Width, texture.Height);
            var result = new byte[checked(width * height * Channels)];
            Parallel.For(0, height, y =>
            {
                for (var x = 0; x < width; x++)
                {
                    var color = Vector4.Clamp(shader(source, x, y), Vector4.Zero, Vector4.One);
                    var rounded = color * byte.MaxValue + new Vector4(0.5f);
                    var at = (y * width + x) * Channels;
                    for (var channel = 0; channel < Channels; channel++) result[at + channel] = (byte)rounded[channel];
                }
            });
            return result;
        }

        /// <summary>Places outside read as the nearest border pixel.</summary>
        sealed record Source(byte[] Pixels, int Width, int Height)
        {
            public Vector4 this[int x, int y]
            {
                get
                {
                    var at = (Math.Clamp(y, 0, Height - 1) * Width + Math.Clamp(x, 0, Width - 1)) * Channels;
                    return new Vector4(Pixels[at], Pixels[at + 1], Pixels[at + 2], Pixels[at + 3]) / 255;
                }
            }

            public Vector4 Between(float x, float y)
            {
                var (left, low) = ((int)x, (int)y);
                var lower = Vector4.Lerp(this[left, low], this[left + 1, low], x - left);
                var upper = Vector4.Lerp(this[left, low + 1], this[left + 1, low + 1], x - left);
                return Vector4.Lerp(lower, upper, y - low);
            }
        }
    }
}
